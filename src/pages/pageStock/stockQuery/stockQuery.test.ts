/*
 * Follows a stock search from the launch option to the figures in the list, and on to the branches
 * of the goods found. The second test reads the search requests themselves to see which conditions
 * each one carried.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { session } from '@/common/session'
import { isAsking, relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { isOn, runScreens, shown } from '@/kit/testing'
import StockDetail from '../stockDetail/stockDetail.vue'
import StockQuery from './stockQuery.vue'

const query = 'pages/pageStock/stockQuery/stockQuery'
const detail = 'pages/pageStock/stockDetail/stockDetail'
const { told } = runScreens({ [query]: StockQuery, [detail]: StockDetail })

// Each row gives the figures in the order of its edition. Amounts are quantity times price: 7 ×
// 2.00 = 14.00 and 7 × 1.44 = 10.08. Operator 1003 gets *** in place of the cost.
test.each([
  [
    'varsen',
    '1001',
    '【规格】350ml 数量：7（0.58箱） 零售价：￥2.00 成本价：￥1.44 零售金额：￥14.00 成本金额：￥10.08 主供应商：【000】自采供应商',
    '售价：￥2.00 成本价：￥1.44 数量：7 成本金额：￥10.08',
  ],
  [
    'quaden',
    '1003',
    '【规格】350ml 成本金额：*** 数量：20 售价：￥2.00',
    '售价：￥2.00 成本金额：*** 数量：7',
  ],
  ['rt', '1001', '【规格】350ml 成本金额：￥10.08 数量：7', '成本金额：￥10.08 数量：7'],
] as const)(
  '%s: operator %s finds a goods and its branches',
  async (edition, operator, row, branch) => {
    await loggedInBackend(edition, operator)
    // Set before the launch; the varsen row is expected to end with the main supplier.
    session.hasSupplierGrant = true
    relaunch(query, { selfCode: '10001' })
    await shown('【规格】350ml')
    expect(textsOf('.figures > *').join(' ')).toBe(row)
    await tap('.qv-order-item .row')
    await isOn(detail)
    await shown('000-总部')
    expect(topScreen()?.options).toEqual({ id: 1 })
    // The text joins the figures of all branches shown, so the expected branch is only a part of
    // it.
    expect(textsOf('.stock-detail .figures > *').join(' ')).toContain(branch)
  },
)

test('text and filter don’t narrow each other, and finding nothing is told', async () => {
  const backend = await loggedInBackend()
  const asked = () =>
    backend.received.flatMap(({ path, params }) =>
      path.endsWith('querystock') ? [[params.Search, params.BrandIds, params.IsPreciseQuery]] : [],
    )
  relaunch(query, { selfCode: '不存在' })
  await vi.waitUntil(() => told().length > 0 && !isAsking.value)
  expect(told()).toEqual(['未查询到相关商品'])

  await tap('筛选')
  await tap('清源')
  await tap('确定')
  await shown('清源天然矿泉水')
  await tap('搜索')
  await vi.waitUntil(() => asked().length === 3)
  // The code from the launch is searched precisely. Choosing a brand then drops the text, and
  // searching again drops the brand.
  expect(asked()).toEqual([
    ['不存在', [], true],
    ['', [1], false],
    ['', [], false],
  ])
})
