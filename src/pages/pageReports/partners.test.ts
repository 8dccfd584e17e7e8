/*
 * Checks the reports on partners and salespersons together with the goods reports behind them.
 * Screens are registered under routes made from their folder names, so a test needs only the name
 * to open one or to recognise where a tap has led. Figures are read from the drawn cells, while
 * the calls for funds are read from what the back end received.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { relaunch } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { isOn, runScreens, shown } from '@/kit/testing'
import CustomerFunds from './customerFunds/customerFunds.vue'
import JointSales from './jointSales/jointSales.vue'
import JointSalesDetail from './jointSalesDetail/jointSalesDetail.vue'
import PfSalesmanDetail from './pfSalesmanDetail/pfSalesmanDetail.vue'
import PfSalesmanQuery from './pfSalesmanQuery/pfSalesmanQuery.vue'
import SalemanSaleDetail from './salemanSaleDetail/salemanSaleDetail.vue'
import SalemanSaleQuery from './salemanSaleQuery/salemanSaleQuery.vue'
import SupplierFunds from './supplierFunds/supplierFunds.vue'
import SupplierGoodSale from './supplierGoodSale/supplierGoodSale.vue'
import SupplierSale from './supplierSale/supplierSale.vue'
import Wholesale from './wholesale/wholesale.vue'
import WholesaleGoods from './wholesaleGoods/wholesaleGoods.vue'

const routeOf = (name: string) => `pages/pageReports/${name}/${name}`
const screens = {
  customerFunds: CustomerFunds,
  supplierFunds: SupplierFunds,
  wholesale: Wholesale,
  wholesaleGoods: WholesaleGoods,
  jointSales: JointSales,
  jointSalesDetail: JointSalesDetail,
  supplierSale: SupplierSale,
  supplierGoodSale: SupplierGoodSale,
  pfSalesmanQuery: PfSalesmanQuery,
  pfSalesmanDetail: PfSalesmanDetail,
  salemanSaleQuery: SalemanSaleQuery,
  salemanSaleDetail: SalemanSaleDetail,
}
runScreens(
  Object.fromEntries(Object.entries(screens).map(([name, screen]) => [routeOf(name), screen])),
)

// A stubbed observer outlives the test that set it, so the globals are put back before each one.
beforeEach(() => void vi.unstubAllGlobals())

const days = { startDate: '2026-12-01', endDate: '2026-12-01', rangeName: '2026-12-01~2026-12-01' }
const branch = { Id: 800011, Name: '文三路店' }

/** Draws all rows, as a screen does that is tall enough, and loads all pages. */
class InView {
  constructor(private readonly tell: (entries: object[]) => void) {}
  observe(target: Element) {
    const isIntersecting = true
    // The callback runs from a timer, after `observe` has returned, as a browser's own observer
    // would do it. Each target is reported once, as visible.
    setTimeout(() => this.tell([{ target, isIntersecting, boundingClientRect: target }]))
  }
  /**
   * Cancels nothing: a report that `observe` has already scheduled still arrives.
   */
  disconnect() {}
}

/** The main column of the report on top. */
const amounts = () =>
  textsOf('.screen:not(.covered) [role=cell].isActive').map((text) =>
    Number(text.replaceAll(',', '')),
  )

test.each([
  ['wholesale', 'wholesaleGoods'],
  ['jointSales', 'jointSalesDetail'],
  ['supplierSale', 'supplierGoodSale'],
  ['pfSalesmanQuery', 'pfSalesmanDetail'],
  ['salemanSaleQuery', 'salemanSaleDetail'],
])('%s leads to the goods that an amount is made of', async (partners, goods) => {
  vi.stubGlobal('IntersectionObserver', InView)
  await loggedInBackend()
  relaunch(routeOf(partners), { days, branch })
  await vi.waitUntil(() => amounts().length > 0)
  // Has to be read before the tap. Afterwards the goods are on top, and `amounts` skips the
  // covered screen.
  const [amount = 0] = amounts()
  await tap('.row[tabindex]')
  await isOn(routeOf(goods))
  // Polls because the goods may come in several pages, and the sum is right only after the last.
  // One decimal allows a difference below 0.05 for rounding: 10.10 and 20.22 still pass for 30.30.
  await expect.poll(() => amounts().reduce((sum, one) => sum + one, 0)).toBeCloseTo(amount, 1)
})

test.each([
  ['wholesale', true],
  ['supplierSale', true],
  // What the shop keeps of the sales of others is no secret.
  ['jointSales', false],
])('%s keeps purchase prices from clerks: %s', async (name, isSecret) => {
  await loggedInBackend('varsen', '1003')
  relaunch(routeOf(name), { days, branch })
  await vi.waitUntil(() => amounts().length > 0)
  const texts = textsOf('.report-table [role=cell]:last-of-type')
  // For the secret reports each last cell must be masked. For joint sales, `every` being false
  // proves only that at least one is open.
  expect(texts.every((text) => text === '***')).toBe(isSecret)
  const sums = textsOf('.conditions p').join('')
  // The sums above the table have to agree with the cells, or a total would give away what the
  // rows hide.
  expect(sums.includes('毛利：￥')).toBe(!isSecret)
})

test.each([
  ['customerFunds', 'CustomerSettlement', '客户'],
  ['supplierFunds', 'VendorSettlement', '供应商数'],
])('%s have a call for each state', async (name, path, counted) => {
  const backend = await loggedInBackend()
  relaunch(routeOf(name), { days: { ...days, endDate: '2027-12-31' } })
  await shown(`${counted}：`)
  await tap('待结算')
  // The first call came with the screen. Waiting for each further one before the next tap keeps
  // them in the order that is compared below.
  await vi.waitUntil(() => backend.received.length > 1)
  await tap('已结算')
  await vi.waitUntil(() => backend.received.length > 2)
  const asked = backend.received.map((call) => call.path.split('/').at(-1))
  // For customers the last parts of the paths are CustomerSettlementAccount,
  // CustomerSettlementExpire and CustomerSettlementReal, in this order and without a repeated
  // call.
  expect(asked).toEqual(['Account', 'Expire', 'Real'].map((state) => path + state))
})
