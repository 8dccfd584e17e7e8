/*
 * Fills in a poster, saves it and compares the downloaded picture with a screenshot of the sheet
 * on the screen. Requests are recorded along the way, to show that a promotion is made once, and
 * only when the picture succeeds. The first attempt is made to fail by blocking the goods
 * pictures, the second runs with them allowed.
 */
import type { Page } from 'playwright-core'
import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { fillLogin, openPhone, tap, usePhones } from './phone'

usePhones()

/** How far two pictures are apart where they differ most, from 0 to 255. So small, all edges are soft. */
const difference = (page: Page, pictures: Buffer[]) =>
  page.evaluate(
    async (sources) => {
      const [one = [], other = []] = await Promise.all(
        sources.map(async (source) => {
          const picture = new Image()
          picture.src = `data:image/png;base64,${source}`
          await picture.decode()
          // Both pictures shrink to the same small size, so they can be compared point by point
          // even if their resolutions differ.
          const canvas = new OffscreenCanvas(38, 67)
          const pen = canvas.getContext('2d')
          if (!pen) return []
          pen.imageSmoothingQuality = 'high'
          pen.drawImage(picture, 0, 0, 38, 67)
          return [...pen.getImageData(0, 0, 38, 67).data]
        }),
      )
      // Each colour channel counts by itself: 255 against 225 gives 30, which already fails the
      // limit below.
      return Math.max(...one.map((value, index) => Math.abs(value - (other[index] ?? 0))))
    },
    pictures.map((picture) => picture.toString('base64')),
  )

test('a poster is saved as it stands on the screen, and its price becomes a promotion', async () => {
  const page = await openPhone('#/pages/pagePoster/editTemplate/editTemplate?Id=3')
  await fillLogin(page)
  await page.getByText('点击选择商品').click()
  await tap(page, '选择商品')
  await page.locator('.screen:visible [type=search]').fill('砂糖橘')
  await page.keyboard.press('Enter')
  await page.locator('.browser-row', { hasText: '砂糖橘' }).click()
  await page.getByLabel('活动价格').fill('9.9')
  await page.getByLabel('商店名称').fill('城西银泰城旗舰体验店（地下一层东南角二号门旁边）')
  await tap(page, '确定')
  await page.getByText('￥6.40').waitFor()
  // `visibility` hides the element from the screenshot but keeps its space, so the rest of the
  // sheet doesn't shift.
  await page.addStyleTag({ content: '.replace { visibility: hidden }' })
  const shown = await page.locator('.poster-sheet').screenshot()
  const sold = () => received.filter((address) => address.endsWith('QuickSpecialPrice')).length
  const received: string[] = []
  page.on('request', (request) => received.push(request.url()))

  // The host doesn't allow its pictures to be kept.
  await page.route('**/files/goods/*', (route) => route.abort())
  await tap(page, '生成海报')
  await page.getByText('生成图片失败').waitFor()
  await tap(page, '确定')
  // A failed picture must not leave a promotion behind.
  expect(sold()).toBe(0)

  // Lifts the block on the goods pictures, so that the same button can now succeed.
  await page.unrouteAll()
  // A second tap on a button counts for nothing so soon.
  await page.waitForTimeout(1500)
  const download = page.waitForEvent('download')
  await tap(page, '生成海报')
  await page.getByText('图片已保存且生成促销单成功').waitFor()
  const saved = await readFile(await (await download).path())
  expect(await difference(page, [shown, saved])).toBeLessThan(30)
  expect(sold()).toBe(1)
})
