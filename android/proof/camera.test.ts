/*
 * Tests the barcode scanner of the goods list against played cameras, whose state lives in the
 * page and is altered or read through play. A scan counts as done when the code of GOODS stands in
 * the search box, so the box is emptied before a second scan. Questions of the phone, for
 * permission or a photo, wait until answer deals with them.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { pictureOf } from './codes'
import { GOODS, openScreen, startWork, type Phone } from './phone'
import type { Cameras } from './webView'

const LIST = 'pages/pageGoods/goodsEdit/goodsEdit'
const sight = `data:image/png;base64,${(await pictureOf(GOODS)).toString('base64')}`

/** Alters what the cameras do, and returns all of it. */
const play = (page: Page, facts: Partial<Cameras> = {}) =>
  page.evaluate((some) => {
    const { cameras } = window as unknown as { cameras: Cameras }
    return Object.assign(cameras, some)
  }, facts)

const scan = (page: Page) => page.getByRole('button', { name: '扫码' }).first().click()

async function openScanner({ page, answer }: Phone) {
  await openScreen(page, LIST)
  await scan(page)
  await answer('permission', true)
}

const isFound = ({ page }: Phone) =>
  expect.poll(() => page.getByRole('searchbox').inputValue()).toBe(GOODS)

// The last column lists the cameras opened by the first scan, in order.
test.each<[Cameras['detector'], boolean, string[]]>([
  ['reads', true, ['wide', 'main']],
  ['finds nothing', true, ['wide', 'main']],
  ['is missing', false, ['wide', 'front', 'wide', 'main']],
])('a barcode is read: the detector %s, cameras are named: %s', async (...row) => {
  const [detector, areNamed, opened] = row
  const phone = await startWork('Phone')
  const { page } = phone
  await play(page, { detector, areNamed, sight })
  await openScanner(phone)
  await isFound(phone)
  await page.getByRole('searchbox').fill('')
  await scan(page)
  await isFound(phone)
  // The second scan adds "main" alone: the camera that worked is opened directly, without another
  // search.
  expect((await play(page)).opened).toEqual([...opened, 'main'])
})

test('who refuses the camera is asked once, and can still open the album', async () => {
  const { page, answer } = await startWork('Phone')
  await openScreen(page, LIST)
  await scan(page)
  await answer('permission', false)
  await page.getByRole('button', { name: '取消' }).click()
  await page.getByText('需要相机权限才能使用扫码功能，请在设置中允许').waitFor()
  // Listening starts before the album opens, or the event could pass unheard. It isn't awaited
  // here, as it ends only after the answer below.
  const hasLeft = page.evaluate(
    () => new Promise<void>((resolve) => addEventListener('cancel', () => resolve(), true)),
  )
  await page.getByText('相册').click()
  await answer('result', false)
  await hasLeft
})

test('the camera goes on after another app, and a photo from the album is read', async () => {
  const phone = await startWork('Phone')
  const { page, tell, answer } = phone
  await openScanner(phone)
  // Two opened cameras show that the scanner is running before the app goes behind.
  await expect.poll(async () => (await play(page)).opened).toHaveLength(2)
  tell({ behind: true })
  tell({ behind: false })
  // The barcode comes into sight only now, so reading it proves that the camera works after the
  // return.
  await play(page, { sight })
  await isFound(phone)

  await play(page, { sight: '' })
  await page.getByRole('searchbox').fill('')
  await scan(page)
  await page.getByText('相册').click()
  await answer('result', 'photo')
  await isFound(phone)
})
