/*
 * Checks for many screens that an action goes out after consent and not after a "no" or a refusal.
 * Each entry of cases names a screen, the steps to the question and the request that must wait for
 * the answer. The test walks the steps while the question is turned down and expects no request,
 * then repeats the last step, or takes other ones, and expects exactly one. The screens are loaded
 * from their files and run against the test backend.
 */
import type { Component } from 'vue'
import { expect, onTestFinished, test, vi } from 'vitest'
import { goodsOf } from '../../backend/goods'
import type { Backend } from '../../backend/server'
import { loggedInBackend, type tenants } from '../../backend/testing'
import { session } from '@/common/session'
import { pause, relaunch, type Options } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import type { SheetFamily } from '@/kit/sheet/family'
import { connectScanner, enter, runScreens, sentTo } from '@/kit/testing'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { getPmtList } from '@/services/promotion'
import { QueryTransferScaleSheet } from '@/services/transferScale'
import { dateStrAddDays, getDate } from '@/utils/date'
import { purchaseOrder } from './pagePOSheet/family'
import { purchaseReturn } from './pageReturn/purchaseReturn'

const files = import.meta.glob<{ default: Component }>([
  './pageDIOrder/DIXYOrderList/*.vue',
  './pageGoods/{goods,goodsFiles,goodsFilesNew}/*.vue',
  './pageLocationManage/locationList/*.vue',
  './pageMarket/{addtag,marketing}/*.vue',
  './pageMember/pointsChange/*.vue',
  './pagePayment/branchPaymentList/*.vue',
  './pagePOSheet/{buyOrder,checkOrderDetail}/*.vue',
  './pagePromotion/promotionCenterSheetDetail/*.vue',
  './pageReports/customerCollection/collectionDetail/*.vue',
  './pageReturn/checkReturnDetail/*.vue',
  './pageTransferScale/transferOrderDetail/*.vue',
  './pageUser/userAddOrEdit/*.vue',
])
/**
 * The route comes from the file name: './pageGoods/goods/goods.vue' loses its leading dot and its
 * ending and becomes 'pages/pageGoods/goods/goods', which is what relaunch is given further down.
 */
const screens = await Promise.all(
  Object.entries(files).map(
    async ([file, load]) => [`pages${file.slice(1, -4)}`, (await load()).default] as const,
  ),
)
const { modal, told } = runScreens(Object.fromEntries(screens))
connectScanner()

const lately = {
  begin: dateStrAddDays(-60),
  end: getDate(),
  SheetNo: '',
  PageIndex: 0,
  PageSize: 20,
}

/** The latest that is as far as this: 0 unapproved, 1 approved. */
async function stored(load: SheetFamily['list']['load'], Status: number): Promise<Options> {
  // If nothing matches, both ids are undefined and the screen opens without a sheet, so a case
  // then fails later, while waiting for its step or question.
  const [sheet] = (await load({ ...lately, Status }))?.rows ?? []
  return { sheetId: sheet?.Id, sheetBranchId: sheet?.BranchId, ruleNo: 'DD' }
}

const WATER = { code: '6901000001001', id: 1 }

/**
 * A plain string is the visible text of an element or a CSS selector; a pair fills in a field.
 */
type Step = string | [field: string, text: string]

/**
 * The text in asks need only be part of a title, a content or a message, so a short one such as 提示
 * is enough.
 */
interface Case {
  /** What the operator is asked, or told. */
  asks: string
  edition?: keyof typeof tenants
  operator?: string
  route: string
  options?: Options | ((backend: Backend) => Promise<Options>)
  /** The last one leads to the question, or is refused. */
  steps: Step[]
  /** What is sound, in place of what was refused. */
  instead?: Step[]
  /** What must not go out. */
  call: string
}

const worthless = {
  asks: '当前商品进价为0，将会造成毛利异常，是否继续保存？',
  // Sets the purchase price of all goods of every tenant to 0 before the screen opens, so that
  // saving brings up the question.
  async options({ world }: Backend) {
    for (const { goods } of world.tenants.map(goodsOf)) for (const one of goods) one.PurcPrice = 0
    return WATER
  },
  steps: ['保存'],
  call: 'item/editv2',
}

const cases: Record<string, Case> = {
  审核订货单: {
    asks: '确认审核？',
    route: 'pagePOSheet/checkOrderDetail/checkOrderDetail',
    // A function, because the sheet can be looked up only once the test has logged in.
    options: () => stored(purchaseOrder.list.load, 0),
    steps: ['审核单据'],
    call: 'po/approve',
  },
  审核缺货的退货单: {
    asks: '库存数量不足以本次出库！',
    route: 'pageReturn/checkReturnDetail/checkReturnDetail',
    // Empties the stock before the screen opens. The refusal is then a matter of the goods and not
    // of the sheet.
    options({ world }) {
      for (const { goods } of world.tenants.map(goodsOf)) for (const one of goods) one.Stock = {}
      return stored(purchaseReturn.list.load, 0)
    },
    steps: ['审核单据'],
    call: 'ro/approve',
  },
  删除订货单: {
    asks: '是否确定要删除单据？',
    route: 'pagePOSheet/buyOrder/buyOrder',
    steps: ['[aria-label=删除]'],
    call: 'po/delete',
  },
  审核促销单: {
    asks: '确认审核？',
    edition: 'quaden',
    route: 'pagePromotion/promotionCenterSheetDetail/promotionCenterSheetDetail',
    options: () => stored((query) => getPmtList({ ...query, RuleNo: 'DD' }), 0),
    steps: ['审核单据'],
    call: 'PubPlanSheet/Approve',
  },
  审核传秤单: {
    asks: '确认审核？',
    route: 'pageTransferScale/transferOrderDetail/transferOrderDetail',
    options: () => stored(QueryTransferScaleSheet, 0),
    steps: ['审核单据'],
    call: 'ApproveTransferScaleSheet',
  },
  配送收货: {
    asks: '订单状态转换',
    edition: 'dalvo',
    operator: '1002',
    route: 'pageDIOrder/DIXYOrderList/DIXYOrderList',
    steps: ['.stage-list article'],
    call: 'di/create',
  },
  删除用户: {
    asks: '是否删除该用户？',
    route: 'pageUser/userAddOrEdit/userAddOrEdit',
    options: { Id: 8_000_103 },
    steps: ['删除'],
    call: 'Operator/delete',
  },
  删除商品: {
    asks: '删除',
    route: 'pageGoods/goodsFilesNew/goodsFilesNew',
    options: WATER,
    steps: ['更多属性', '删除当前商品'],
    call: 'item/delete',
  },
  零进价商品: { ...worthless, route: 'pageGoods/goodsFilesNew/goodsFilesNew' },
  零进价商品长表: { ...worthless, route: 'pageGoods/goodsFiles/goodsFiles' },
  删除库位: {
    asks: '提示',
    route: 'pageLocationManage/locationList/locationList',
    steps: ['.place .remove'],
    call: 'ItemLocation/delete',
  },
  淘汰商品: {
    asks: '确定要淘汰吗',
    route: 'pageGoods/goods/goods',
    options: { warningType: '5' },
    steps: ['全选', '淘汰'],
    call: 'ItemWarningEliminate',
  },
  删除会员标签: {
    asks: '是否删除标签',
    route: 'pageMarket/addtag/addtag',
    options: { MemberId: 1 },
    steps: ['.attached'],
    call: 'MemberLabelDelete',
  },
  删除会员分组: {
    asks: '是否确认删除【老顾客】分组',
    route: 'pageMarket/marketing/marketing',
    steps: ['[aria-label=筛选分组]', '编辑', '老顾客'],
    call: 'MemberGroupDelete',
  },
  清除支付账号: {
    asks: '确定清除该支付账号吗？',
    route: 'pagePayment/branchPaymentList/branchPaymentList',
    steps: ['[aria-label=清除银联账号]'],
    call: 'updateunionpay',
  },
  收款: {
    asks: '本次收款金额必须大于0',
    route: 'pageReports/customerCollection/collectionDetail/collectionDetail',
    options: { Id: 1 },
    steps: ['立即收款', '现金', ['.payment-form input', '99999'], '确定'],
    instead: ['立即收款', '现金', '确定'],
    call: 'CustomerRecievePre',
  },
  调整积分: {
    asks: '请先查询会员',
    route: 'pageMember/pointsChange/pointsChange',
    steps: ['确认调整'],
    instead: [
      ['.qv-member-card input', 'VIP000001'],
      '查询',
      ['输入冲减积分值：', '5'],
      '确认调整',
    ],
    call: 'MemberScoreUpdate',
  },
}

/** Takes a step as soon as the screen hears it. */
async function take(step: Step) {
  if (typeof step !== 'string') return enter(...step)
  await vi.waitFor(() => {
    // An element and its wrappers can have the same text. Descendants come after their ancestors
    // in the document, so the last match is the innermost one.
    const named = [...document.querySelectorAll('main *')].findLast(
      ({ textContent }) => textContent.trim() === step,
    )
    // Text goes first. A caption that isn't on the screen yet is tried as a selector, finds
    // nothing and is looked for again.
    const target = named ?? document.querySelector(step)
    // Throwing makes waitFor try again. closest begins at the target itself, so a disabled button
    // is waited for as well as one inside an inert part.
    if (!target || target.closest('[inert], :disabled, [aria-disabled=true]')) throw new Error(step)
  })
  await tap(step)
  return pause(0)
}

test.each(Object.entries(cases))(
  '%s: after a "no" or a refusal nothing has happened',
  async (_, { asks, edition, operator, route, options, steps, instead, call }) => {
    // The order matters: the options may change or query the backend and need the login, and the
    // grant has to be in the session before the screen opens.
    const backend = await loggedInBackend(edition, operator)
    session.operatorGrant = (await getOperatorGrant()) ?? null
    const given = typeof options === 'function' ? await options(backend) : options
    relaunch(`pages/${route}`, given)
    const isAbout = (text = '') => text.includes(asks)
    // Turns down just the question of this case and agrees to any other, which may come up on the
    // way.
    modal.mockImplementation(async ({ title, content }) => !isAbout(title) && !isAbout(content))
    for (const step of steps) await take(step)
    await vi.waitUntil(() => told().some(isAbout))
    // Gives a request that wrongly follows the answer a chance to go out before the check.
    await pause(0)
    expect(sentTo(backend, call)).toEqual([])

    // Ends the refusal; otherwise the question would be turned down again and the wait for the
    // request would time out.
    modal.mockReset()
    // Otherwise it would be the second half of a double tap.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2000 })
    // Registered at once, so that real time also returns when a later step fails.
    onTestFinished(() => void vi.useRealTimers())
    // The screen still stands where the question came up, so the last step is enough: 删除商品 taps
    // 删除当前商品 again without opening 更多属性.
    for (const step of instead ?? steps.slice(-1)) await take(step)
    await vi.waitUntil(() => sentTo(backend, call).length > 0)
    expect(sentTo(backend, call)).toHaveLength(1)
  },
)
