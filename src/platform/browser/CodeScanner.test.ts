/*
 * Mounts the scanner where no camera can be found, hands it a photo, and checks the message shown
 * and the size of the picture that reaches the reader. The reader, the bitmap and the canvas are
 * mocked, so sizes count here and pixels don't.
 */
import { createApp } from 'vue'
import { expect, test, vi } from 'vitest'
import { pause } from '../dialogs'
import CodeScanner from './CodeScanner.vue'

const seen: ImageData[] = []
vi.mock('./codeReader', () => ({
  ALL_KINDS: [],
  createCodeReader: async () => async (picture: ImageData) => {
    seen.push(picture)
    return []
  },
}))

const told = () => document.querySelector('[role=status]')?.textContent

test('a large photo without a barcode is read and told of, though there is no camera', async () => {
  const getUserMedia = vi.fn(() => Promise.reject(new DOMException('', 'NotFoundError')))
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  // Asked for no size, the photo measures 8064 by 6048. That is 48.8 million pixels, far above the
  // 4096 ** 2 = 16.8 million allowed below.
  const open = async (_: unknown, { resizeWidth = 8064, resizeHeight = 6048 } = {}) => ({
    width: resizeWidth,
    height: resizeHeight,
  })
  vi.stubGlobal('createImageBitmap', open)
  const getImageData = (_x: number, _y: number, width: number, height: number) => ({
    width,
    height,
  })
  const context = { drawImage: vi.fn(), getImageData } as unknown as CanvasRenderingContext2D
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(context)

  createApp(CodeScanner).mount(document.body)
  await vi.waitUntil(() => told()?.includes('无法打开相机'))
  const field = document.querySelector('input') as HTMLInputElement
  // A script can't put a plain array into a file field, so the property is covered by one on the
  // element itself.
  Object.defineProperty(field, 'files', { value: [new File([''], 'photo')] })
  field.dispatchEvent(new Event('change'))
  // The message is checked only after the camera has been asked for again, since that second
  // failure must not replace it.
  await vi.waitUntil(() => getUserMedia.mock.calls.length === 2)
  await pause(10)
  expect(told()).toBe('图片中未识别到条码')
  const [{ width, height } = { width: 0, height: 0 }] = seen
  expect(width / height).toBeCloseTo(4 / 3, 2)
  expect(width * height).toBeLessThanOrEqual(4096 ** 2)
  vi.unstubAllGlobals()
})
