/*
 * Answers two calls about joined shops from one fixed list: the first pages through their ids and
 * names, the second gives the sales totals of one shop for a range of days. The Id that the first
 * hands out as ChildTenantId is what the second expects as TenantId.
 */
import dayjs from 'dayjs'
import { countDays, namedFigures, takingsOf } from './figures'
import { olderPage, type Paging } from './paging'
import type { SalesAsk } from './sales'
import { ok, refuse, type Area, type Ask } from './server'
import type { Branch } from './world'

/** Tenants that have joined, each a single shop. */
const shops = Array.from({ length: 27 }, (_, index): Branch => ({
  Id: 90_001 + index,
  Code: '001',
  Name: `${'东南西北中'[index % 5]}城便民超市 ${index + 1} 号店`,
  Type: 'J',
  Address: '',
  Phone: '',
}))

/** It lets nobody see its figures. */
const SECRETIVE = 90_003
/** It hasn't sold anything yet. */
const NEW = 90_004

/**
 * Callers count pages from 0 and olderPage gets a number one higher, so a missing PageIndex asks
 * for page 1.
 */
export const weakTenants: Area = {
  calls: {
    'qvtool/ClientQVTool/GetWeakJoiningTenants': ({ params }: Ask<Paging>) =>
      ok(
        olderPage(shops, { ...params, PageIndex: (params.PageIndex ?? 0) + 1 }).map(
          ({ Id: ChildTenantId, Name }) => ({ ChildTenantId, Name }),
        ),
      ),

    'qvtool/ClientQVTool/GetWeakJoining'({ params }: Ask<SalesAsk & { TenantId: number }>) {
      const { TenantId, StartDate, EndDate } = params
      if (TenantId === SECRETIVE) return refuse('该商户未开放数据')
      if (TenantId === NEW) return ok(null, { weaks: [] })
      // An id outside the list isn't refused: the figures are then taken over no shops.
      const own = shops.filter(({ Id }) => Id === TenantId)
      const figures = namedFigures(takingsOf(own, dayjs(StartDate), countDays(StartDate, EndDate)))
      const weaks = [
        {
          SaleAmt: figures.TotalSale,
          BillCount: figures.CustoromNum,
          PerCustomerTransaction: figures.CustoromPrice,
        },
      ]
      return ok(null, { weaks })
    },
  },
}
