import { beforeEach, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { relaunch } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { isOn, runScreens } from '@/kit/sheet/testing'
import JointSales from './jointSales/jointSales.vue'
import JointSalesDetail from './jointSalesDetail/jointSalesDetail.vue'
import PfSalesmanDetail from './pfSalesmanDetail/pfSalesmanDetail.vue'
import PfSalesmanQuery from './pfSalesmanQuery/pfSalesmanQuery.vue'
import SalemanSaleDetail from './salemanSaleDetail/salemanSaleDetail.vue'
import SalemanSaleQuery from './salemanSaleQuery/salemanSaleQuery.vue'
import SupplierGoodSale from './supplierGoodSale/supplierGoodSale.vue'
import SupplierSale from './supplierSale/supplierSale.vue'
import Wholesale from './wholesale/wholesale.vue'
import WholesaleGoods from './wholesaleGoods/wholesaleGoods.vue'

const routeOf = (name: string) => `pages/pageReports/${name}/${name}`
const screens = {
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

// What the test before has shown would pass for loaded.
beforeEach(async () => {
  relaunch('pages/home/home')
  await vi.waitUntil(() => !document.querySelector('.report-page'))
})

const days = { startDate: '2026-12-01', endDate: '2026-12-01', rangeName: '2026-12-01~2026-12-01' }
const branch = { Id: 800011, Name: '文三路店' }

/** Draws all rows, as a screen does that is tall enough, and loads all pages. */
class InView {
  constructor(private readonly tell: (entries: object[]) => void) {}
  observe(target: Element) {
    const isIntersecting = true
    setTimeout(() => this.tell([{ target, isIntersecting, boundingClientRect: target }]))
  }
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
  const [amount = 0] = amounts()
  await tap('.row[tabindex]')
  await isOn(routeOf(goods))
  await expect.poll(() => amounts().reduce((sum, one) => sum + one, 0)).toBeCloseTo(amount, 1)
})
