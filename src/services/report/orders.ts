/*
 * Lists ordered goods with their quantities and amounts, for wholesale, purchases and the requests
 * of branches. The three calls go through `reportCall` with the same settings, and only the last
 * one reshapes its rows.
 */
import type { Numeric } from '@/common/numberFormat'
import { reportCall, type Subtotal } from './query'

/** What was ordered of one goods. */
interface OrderedGoods {
  ItemCode: string
  ItemName: string
  Qty: Numeric
  Amount: Numeric
  StockQty: Numeric
}

const goodsByGoods = { cacheTime: 10, rowsField: 'Details' }

export const getWholesaleItemCollection = reportCall<OrderedGoods, Subtotal>({
  name: '批发订单汇总',
  key: 'getWholesaleItemCollection',
  newer: 'api/Report/ExtraReport/WholesaleItemCollection',
  ...goodsByGoods,
})

export const getPurchaseItemCollection = reportCall<OrderedGoods, Subtotal>({
  name: '采购订单汇总',
  key: 'getPurchaseItemCollection',
  newer: 'api/Report/ExtraReport/PurchaseItemCollection',
  ...goodsByGoods,
})

type RequiredGoods = OrderedGoods & { DeliverQty: Numeric; DeliverAmount: Numeric }

export const getItemRequiredCollection = reportCall<OrderedGoods, Subtotal>({
  name: '门店要货汇总',
  key: 'getItemRequiredCollection',
  newer: 'api/Report/ExtraReport/ItemRequired',
  ...goodsByGoods,
  // Quantity and amount mean what was delivered here: a row with `Qty` 10 and `DeliverQty` 8 is
  // handed on with `Qty` 8, and the ordered figures are dropped.
  answer: (reply) => ({
    ...reply,
    rows: (reply.rows as RequiredGoods[]).map(({ DeliverQty, DeliverAmount, ...row }) => ({
      ...row,
      Qty: DeliverQty,
      Amount: DeliverAmount,
    })),
  }),
})
