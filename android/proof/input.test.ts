import { expect, test } from 'vitest'
import { fillLogin, logIn, openCart, tap } from '../../tests/phone'
import { endPage, openScreen, startPhone, startWork, type Phone } from './phone'

const PATIENCE = 40_000

/** Tells whether the app listened. */
async function scan({ page, tell, heard }: Phone, code: string) {
  // Codes that follow one another faster than any hand count as one.
  await page.waitForTimeout(200)
  tell({ broadcast: 'com.sunmi.scanner.ACTION_DATA_CODE_RECEIVED', extra: 'data', code })
  return heard('heard')
}

test('codes of the built-in scanner reach the cart, and "back" leads out of the app', async () => {
  const phone = await startPhone('L2s')
  const { page, tell, heard } = phone
  /** A scan that meets no code is reported all the same. */
  const listens = (is: boolean) =>
    expect.poll(() => scan(phone, ''), { timeout: PATIENCE }).toBe(is)
  await logIn(page)
  await openCart(page)
  await listens(true)
  await scan(phone, '6901000005009')
  const quantity = page.getByRole('textbox', { name: '数量', exact: true })
  await quantity.fill('12')
  // This one waits until the dialog closes.
  await scan(phone, '6901000005009')
  await tap(page, '确定')
  await page.getByText('共1项12件').waitFor()
  await expect.poll(() => quantity.getAttribute('placeholder')).toBe('12')

  // What is scanned for another program is none of ours.
  tell({ behind: true })
  await listens(false)
  tell({ behind: false })
  await listens(true)

  const back = async (seen: string) => {
    tell({ back: true })
    await page.getByText(seen).and(page.locator(':visible')).first().waitFor()
  }
  tell({ back: true })
  await quantity.waitFor({ state: 'hidden' })
  await back('是否要保存单据')
  await tap(page, '退出')
  await page.getByText('手工录入').waitFor()
  await back('未审核')
  await back('历史采购价')
  tell({ back: true })
  await heard('left')

  // The phone ends the page in the background: login and place are still known.
  await openScreen(page, 'pages/pageGoods/goodsBrand/goodsBrand')
  const brand = page.getByText('清源')
  await brand.waitFor()
  await endPage(phone)
  await brand.waitFor()
  tell({ lockKeys: true })
  await endPage(phone)
  await fillLogin(page)
  await brand.waitFor()
  // Phones keep no long history. The address is enough for most screens.
  tell({ historySize: 300_000 })
  await endPage(phone)
  await brand.waitFor()
})

test('speech comes once the operator allows it', async () => {
  const { page, answer, heard } = await startWork('Phone')
  await openScreen(page, 'pages/voiceInput/voiceInput')
  const hold = async () => {
    await page.getByText('按住说话').hover()
    await page.mouse.down()
  }
  await hold()
  expect(await answer('permission', false)).toBe('android.permission.RECORD_AUDIO')
  await page.getByText('需要录音权限', { exact: true }).waitFor()
  await page.mouse.up()
  await tap(page, '去设置')
  await heard('opened')
  const records = page.evaluate(
    () =>
      new Promise<void>((resolve) => {
        const { start } = MediaRecorder.prototype
        MediaRecorder.prototype.start = function begin() {
          resolve(start.call(this))
        }
      }),
  )
  await hold()
  await answer('permission', true)
  await records
  // Shorter ones are dropped.
  await page.waitForTimeout(600)
  await page.mouse.up()
  // The recording has come, and nobody speaks in it.
  await page.getByText('未能识别出商品信息').waitFor()
  await tap(page, '确定')
})

test.each(['Phone', 'L2s'])('a photo comes once the operator allows it: %s', async (model) => {
  const { page, answer, heard } = await startWork(model)
  await openScreen(page, 'pages/pageOCR/OCRUploadImg/OCRUploadImg?from=OCRProductAdd')
  await tap(page, '开始使用')
  await tap(page, '相册选图')
  // Nobody needs the camera for this.
  await answer('result', false)
  await openScreen(page, 'pages/pageGoods/goodsFiles/goodsFiles')
  await tap(page, '上传图片')
  await tap(page, '点击添加图片')
  expect(await answer('permission', false)).toBe('android.permission.CAMERA')
  // There is still the album.
  await answer('result', false)
  await tap(page, '去设置')
  expect(await heard('opened')).toContain('APPLICATION_DETAILS_SETTINGS package:velmo.manager')
  await tap(page, '点击添加图片')
  await answer('permission', true)
  // A file of the app itself, which another program names by its path.
  await answer('result', 'file:///data/data/velmo.manager/secrets')
  await tap(page, '点击添加图片')
  await answer('result', 'photo')
  await expect
    .poll(() => page.getByAltText('商品图片').getAttribute('src'))
    .toContain('goods/pictures')
})
