import type { Pictures } from '../services'

/** Bytes up to which a picture is sent as it is. */
const SMALL = 204_800
const SCALE = 0.4
const QUALITY = 0.1

export const browserPictures: Pictures = {
  // The browser itself offers camera and album.
  choose: (most) =>
    new Promise((resolve) => {
      const input = document.createElement('input')
      input.type = 'file'
      input.accept = 'image/*'
      input.multiple = most > 1
      const answer = () =>
        resolve(
          [...(input.files ?? [])]
            .slice(0, most)
            .map((file) => ({ path: URL.createObjectURL(file), type: file.type })),
        )
      input.addEventListener('change', answer)
      input.addEventListener('cancel', answer)
      input.click()
    }),

  async compress(path) {
    const file = await (await fetch(path)).blob()
    return file.size > SMALL ? URL.createObjectURL(await shrink(file)) : path
  },
}

async function shrink(file: Blob): Promise<Blob> {
  const picture = await createImageBitmap(file)
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * SCALE)
  canvas.height = Math.round(picture.height * SCALE)
  const context = canvas.getContext('2d')
  if (!context) throw new Error('No canvas to draw on')
  // Photographs know no transparency, and would show black there.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  return new Promise((resolve, reject) => {
    canvas.toBlob(
      (small) => (small ? resolve(small) : reject(new Error('The picture could not be written'))),
      'image/jpeg',
      QUALITY,
    )
  })
}
