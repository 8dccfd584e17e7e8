import type { PictureLimit, Pictures } from '../services'

/** Bytes up to which a picture is sent as it is. */
const SMALL = 204_800
const SCALE = 0.4
const QUALITY = 0.1

export const browserPictures: Pictures = {
  // Unless told, the browser itself offers camera and album.
  choose: (most, source) =>
    new Promise((resolve) => {
      const input = document.createElement('input')
      input.type = 'file'
      input.accept = 'image/*'
      input.multiple = most > 1
      if (source === 'camera') input.capture = 'environment'
      const answer = () => {
        input.remove()
        resolve(
          [...(input.files ?? [])].map((file) => ({
            path: URL.createObjectURL(file),
            type: file.type,
            mark: [file.name, file.size, file.lastModified].join('/'),
          })),
        )
      }
      input.addEventListener('change', answer)
      input.addEventListener('cancel', answer)
      // Safari forgets a field that hangs nowhere while its picker is still open.
      input.hidden = true
      document.body.append(input)
      input.click()
    }),

  async compress(path, limit) {
    const file = await (await fetch(path)).blob()
    return file.size > SMALL ? URL.createObjectURL(await shrink(file, limit)) : path
  },

  // What a screen shows may be stored without the host's word on it.
  read: async (address) => (await fetch(address, { cache: 'reload' })).blob(),
}

async function shrink(file: Blob, limit?: PictureLimit): Promise<Blob> {
  const picture = await createImageBitmap(file)
  const scale = limit ? Math.min(1, limit.width / picture.width) : SCALE
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * scale)
  canvas.height = Math.round(picture.height * scale)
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
      limit?.quality ?? QUALITY,
    )
  })
}
