/*
 * Defines the three stages of the arrivals list: shipments on their way, arrivals to be counted,
 * and finished ones. The first stage reads shipments and turns a chosen one into an arrival; the
 * other two read arrivals, told apart by status, and open them for counting or for viewing.
 */
import { BadgeCheck, PackageSearch, Truck } from '@lucide/vue'
import { session } from '@/common/session'
import { open } from '@/common/wxp'
import type { Stage, StageQuery } from '@/kit/delivery/stages'
import { takeOver } from '@/kit/delivery/takeOver'
import { withMark } from '@/kit/delivery/uncounted'
import {
  addDISheet,
  getDISheetList,
  getRefDOSheetDetails,
  getRefDOSheetList,
} from '@/services/diSheet'
import type { QuotedRow } from '@/services/distributionCalls'
import { endOf } from '@/services/sheetCalls'
import { dateAdd, getDate } from '@/utils/date'
import { routes } from '../arrivalRoutes'

const query = `${routes.query}?hideStatus=true`

/** From the shipments that are on their way to those that have been taken in. */
export const stages: Stage[] = [
  {
    name: '待收货',
    icon: Truck,
    task: '收货',
    emptyText: '暂无要货单~~',
    // Both dates are worked out on each load, so the period moves along with today.
    load: ({ number: Query, PageIndex, PageSize }) =>
      getRefDOSheetList({
        PageIndex,
        PageSize,
        Query,
        IsFilterVoucher: 1,
        BranchId: 0,
        DBranchId: session.reportselectBranchId,
        BeginDate: getDate(dateAdd(new Date(), 'm', -6)),
        EndDate: endOf(getDate()),
      }),
    advance: {
      question: '确定将该要货单从待收货状态变成待验收状态吗？',
      // The shipment's lines are loaded and marked first, and addDISheet is handed over as the
      // call that stores them.
      run: (row) => takeOver(loadShipped(row), addDISheet),
    },
  },
  {
    name: '待验收',
    icon: PackageSearch,
    task: '拣货',
    emptyText: '暂无配送出库单~~',
    query,
    form: routes.form,
    load: (given) => loadArrivals(given, 0),
    open: ({ Id }) => open(routes.count, { sheetId: Id }),
  },
  {
    name: '已完成',
    icon: BadgeCheck,
    emptyText: '暂无配送出库单~~',
    tellsMaker: true,
    query,
    load: (given) => loadArrivals(given, 1),
    open: ({ Id }) => open(routes.detail, { sheetId: Id }),
  },
]

/**
 * A failed reply is passed on unchanged. Otherwise the shipped quantity is kept in OriginalQty, so
 * that it survives when counting changes Qty.
 */
async function loadShipped(row: QuotedRow) {
  const reply = await getRefDOSheetDetails(row)
  if (reply?.Code !== 0) return reply
  // Memos are left alone, unless there is no other place for the mark.
  const haveMemos = reply.lines.every(({ Memo }) => Memo)
  // With the memos '易碎' and '', the first stays and the second gets the mark. If both are filled,
  // both get it, since otherwise no line would show that the arrival is uncounted.
  const lines = reply.lines.map((line) => ({
    ...line,
    OriginalQty: line.Qty,
    Memo: line.Memo && !haveMemos ? line.Memo : withMark(line),
  }))
  return { ...reply, lines }
}

/**
 * The stage's search number is sent as SheetNo, and only arrivals for the session's selected
 * branch are asked for.
 */
const loadArrivals = ({ number: SheetNo, ...given }: StageQuery, Status: 0 | 1) =>
  getDISheetList({
    ...given,
    SheetNo,
    Status,
    TransStatus: -1,
    DBranchId: session.reportselectBranchId,
  })
