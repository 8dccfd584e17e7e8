/*
 * Defines the three stages of goods on their way out: requisitions to be delivered, shipments to
 * be picked, and shipments that are done. The first stage loads requisitions and turns a row into
 * a shipment through `advance`. The other two share `loadShipments`, with status 0 or 1, and
 * differ in the screen that a row opens.
 */
import { BadgeCheck, PackageSearch, Truck } from '@lucide/vue'
import { session } from '@/common/session'
import { open } from '@/common/wxp'
import type { Stage, StageQuery } from '@/kit/delivery/stages'
import { takeOver } from '@/kit/delivery/takeOver'
import {
  addDOSheet,
  getDOSheetList,
  getRefYHSheetDetail,
  getRefYHSheetList,
} from '@/services/doSheet'
import { routes } from '../shipmentRoutes'

/** From the requisitions that wait for their goods to the shipments that have left. */
export const stages: Stage[] = [
  {
    name: '待配送',
    icon: Truck,
    task: '配送',
    emptyText: '暂无要货单~~',
    isAsked: true,
    load: ({ number: Query, PageIndex, PageSize }) =>
      getRefYHSheetList({
        PageIndex,
        PageSize,
        Query,
        IsFilterVoucher: 0,
        BranchId: session.reportselectBranchId,
        DBranchId: 0,
        TransNo: 'YH',
      }),
    advance: {
      question: '确定将该要货单从待配送状态变成待拣货状态吗？',
      // The details are not awaited here: `takeOver` gets the running request, along with the call
      // that stores the shipment.
      run: (row) => takeOver(getRefYHSheetDetail(row), addDOSheet),
    },
  },
  {
    name: '待拣货',
    icon: PackageSearch,
    task: '拣货',
    emptyText: '暂无配送出库单~~',
    query: routes.query,
    form: routes.form,
    load: (query) => loadShipments(query, 0),
    open: ({ Id }) => open(routes.pick, { sheetId: Id }),
  },
  {
    name: '已完成',
    icon: BadgeCheck,
    emptyText: '暂无配送出库单~~',
    tellsMaker: true,
    query: routes.query,
    load: (query) => loadShipments(query, 1),
    open: ({ Id }) => open(routes.detail, { sheetId: Id }),
  },
]

/**
 * As a `const` below `stages` it can be used there only inside functions, which run after the
 * module has loaded.
 */
const loadShipments = ({ number: SheetNo, ...query }: StageQuery, Status: 0 | 1) =>
  getDOSheetList({
    ...query,
    SheetNo,
    Status,
    TransStatus: -1,
    BranchId: session.reportselectBranchId,
  })
