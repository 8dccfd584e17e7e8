/*
 * Checks which poster facts are refused, how prices are shown, how text wraps and what the canvas
 * is told to draw. The facts start out valid and each row changes a few of them. Drawing runs
 * against a recording pen, so the results are lists of canvas calls.
 */
import { expect, test } from 'vitest'
import { session } from '@/common/session'
import { drawElement, wrapText, type PosterElement } from './drawing'
import { example, faultOf, shownPrices } from './facts'

/**
 * The example has itemId 0, which faultOf refuses before it looks at anything else.
 */
const facts = { ...example(), itemId: 1 }

// Where two facts are wrong, the row fixes which check comes first. 0.004 is above 0 as typed but
// refused, because prices are compared as formatFloatOfNum returns them; equal prices pass.
test.each([
  [{}, undefined],
  [{ itemId: 0, itemName: '' }, '请选择一个商品'],
  [{ originPrice: '' }, '当前价格不能为空'],
  [{ specialPrice: '' }, '活动价格不能为空'],
  [{ specialPrice: '9,9' }, '请输入正确的金额格式'],
  [{ specialPrice: '0.004' }, '活动价格必须大于0'],
  [{ specialPrice: '12.80' }, undefined],
  [{ specialPrice: '12.81' }, '活动价格不能大于当前价格'],
  [{ endDate: '2020-01-01' }, '活动结束日期不能小于开始日期'],
  [{ startDate: '2020-01-01' }, undefined],
  [{ startDate: '2020-01-01', endDate: '2020-01-01' }, '活动结束日期不能小于今天'],
  [{ branchName: '', branchAddress: '' }, '商店名称不能为空'],
  [{ branchAddress: '' }, '商店地址不能为空'],
  [{ phoneNum: '' }, '联系电话不能为空'],
])('a poster with %j: %s', (own, fault) => {
  expect(faultOf({ ...facts, ...own })).toBe(fault)
})

test('only weighed goods show what 500 g cost, where the shop tells prices so', () => {
  // The flag must be set before shownPrices runs, so the results come in the order weighed, not
  // weighed, first with the flag on and then with it off.
  const shown = [true, false].flatMap((isShijin) => {
    session.isShijin = isShijin
    return ['Z', 'P'].map((measureFlag) => Object.values(shownPrices({ ...facts, measureFlag })))
  })
  expect(shown).toEqual([
    ['6.40', '4.95', '重量：500g'],
    ['12.80', '9.90', ''],
    ['12.80', '9.90', '重量：1kg'],
    ['12.80', '9.90', ''],
  ])
})

test.each([
  ['一二三', 40, ['一二三']],
  ['一二三四五六', 40, ['一二三四', '五六']],
  ['一二三四五六七八九', 40, ['一二三四', '五...']],
  // Letters that are wider than their box.
  ['一二', 5, ['一', '二']],
])('%s in lines of %d pixels', (text, width, lines) => {
  // At 10 pixels a character, 40 pixels hold four. In the third case the second line is shortened
  // until "五..." measures 40.
  expect(wrapText(text, width, 2, (part) => part.length * 10)).toEqual(lines)
})

/** What a canvas is told to draw, and how. */
function drawn(
  element: Partial<PosterElement>,
  picture?: { naturalWidth: number; naturalHeight: number },
) {
  const calls: [string, ...unknown[]][] = []
  const pen = new Proxy({} as Record<string, unknown>, {
    get:
      (_, name: string) =>
      (...given: unknown[]) => {
        calls.push([name, ...given.filter((value) => value !== picture)])
        return { width: 10, fontBoundingBoxAscent: 8, fontBoundingBoxDescent: 2 }
      },
    // A set trap that returns something falsy would throw in strict code, and drawElement assigns
    // fonts and colours. These assignments are not recorded.
    set: () => true,
  })
  const box = { type: 'image', x: 100, y: 0, width: 50, height: 50 } as const
  drawElement(pen as never, { ...box, ...element }, picture as HTMLImageElement | undefined)
  return calls.filter(([name]) => !['save', 'restore', 'beginPath', 'measureText'].includes(name))
}

test('a picture is stretched to its box, or cut to its shape and keeps its proportions', () => {
  const wide = { naturalWidth: 200, naturalHeight: 100 }
  expect(drawn({}, wide)).toEqual([['drawImage', 0, 0, 200, 100, 100, 0, 50, 50]])
  // The scale is max(50/200, 50/100) = 0.5, so a part of 100 by 100 is taken, starting (200 - 100)
  // / 2 = 50 from the left.
  expect(drawn({ shape: 'circle', mode: 'cover', rotate: 450 }, wide)).toEqual([
    ['arc', 125, 25, 25, 0, 2 * Math.PI],
    ['clip'],
    ['translate', 125, 25],
    ['rotate', 2.5 * Math.PI],
    ['translate', -125, -25],
    ['drawImage', 50, 0, 100, 100, 100, 0, 50, 50],
  ])
  // A line is 14 + 2 = 16 high, so the baseline is (16 + 8 - 2) / 2 = 11. Any text measures 10
  // here, hence the single line.
  expect(drawn({ type: 'textarea', text: '一二三四五六', height: 40, size: 14 })).toMatchObject([
    ['fillText', '一二三四五六', 100, 11],
  ])
})
