/*
 * Describes the processing document to the shared sheet screens: routes, search, saving, approval
 * and the printed ticket. The lines are the components that are used up, and the finished goods
 * stand in the header. finishedLine turns that header into a line whose price is derived from the
 * components; saving and printing both go through it, so they agree on the unit cost. The cost is
 * therefore never entered, and changes whenever a component's quantity does.
 */
import { cartTotals, GetDecimalPrecision, type DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { formatFloat, formatFloatOfNum, times } from '@/common/numberFormat'
import { session } from '@/common/session'
import { ticketOf } from '@/kit/sheet/detail/ticket'
import type { SheetFamily } from '@/kit/sheet/family'
import { costPrices } from '@/kit/sheet/prices'
import { withoutDashes } from '@/kit/sheet/save'
import { refuseWithoutStock, shopTrade } from '@/kit/stock/trade'
import * as calls from '@/services/packageSplitSheet'
import { unitCost } from './composition'

type Header = calls.ProcessingHeader

/** The finished goods as a line, at what its components cost. */
export function finishedLine(header: Header, components: DocumentLine[]): DocumentLine {
  // The header calls its code and name differently from a line, hence the renaming. Components
  // worth 10 for 3 made give a Price of 3.33, and a Qty of 0 gives 0.
  const { ItemId, Code: ItemCode, Name: ItemName, SelfCode, ImagePath, Qty } = header
  const Price = unitCost(cartTotals({ carts: components }).totalPrice, Qty)
  return { ItemId, ItemCode, ItemName, SelfCode, ImagePath, Qty, Price }
}

/**
 * Takes unknown because quantities and prices may come as text; the number of decimals follows the
 * session's mask.
 */
const rounded = (value: unknown, mask: 'QtyFormat' | 'PriceFormat') =>
  formatFloatOfNum(toNumber(value), GetDecimalPrecision(mask))

/** A shop makes a goods of others: those are the lines, and what they make stands in the header. */
export const processing = {
  code: 'JG',
  name: '加工单',
  routes: {
    list: 'pages/pageJG/JGOrder/JGOrder',
    query: 'pages/pageJG/JGOrderQuery/JGOrderQuery',
    form: 'pages/pageJG/JGOrderAdd/JGOrderAdd',
    cart: 'pages/pageJG/JGOrderCommit/JGOrderCommit',
    detail: 'pages/pageJG/JGOrderDetail/JGOrderDetail',
    success: 'pages/pageJG/JGOrderSuccess/JGOrderSuccess',
  },
  points: {
    list: '加工-单据列表',
    query: '加工单单据查询条件',
    cart: '加工单选择商品',
    detail: '加工单单据详情',
    success: '加工单成功页',
  },
  list: {
    // The number is searched for without its dashes.
    load: (query) =>
      calls.getPackageSplitSheetIndex({ ...query, SheetNo: withoutDashes(query.SheetNo) }),
    remove: calls.deletePackageSplitSheet,
  },
  /** What can be made. */
  lines: {
    ...shopTrade,
    search: {
      find: (query) => calls.queryPackageSplitItem(query),
      refusal: refuseWithoutStock,
      searchesAll: true,
      filesGoods: true,
    },
  },
  saving: {
    load: calls.getPackageSplitSheetDetail,
    add: calls.createPackageSplitSheet,
    edit: calls.editPackageSplitSheet,
    // A stored document is named by Id and ModifiedCount, a new one by the goods it makes. Lines
    // are sent whole, so whatever is put onto a line before saving goes along. Amount is
    // overwritten with price times quantity as text, such as '14.75'.
    record({ header, lines }) {
      const { Id, ModifiedCount, BranchId, ItemId, Memo } = header
      const { Qty, Price } = finishedLine(header, lines)
      return {
        ...(Id ? { Id, ModifiedCount } : { ItemType: 0, ItemId }),
        BranchId,
        WorkerId: session.operatorId,
        Qty: rounded(Qty, 'QtyFormat'),
        Price: rounded(Price, 'PriceFormat'),
        Memo,
        SheetDetails: lines.map((line) => ({
          ...line,
          Amount: formatFloat(times(toNumber(line.Price), line.Qty)),
        })),
      }
    },
  },
  detail: {
    facts: (header) => [
      { label: '业务单号', value: header.SheetNo },
      { label: '门店', value: header.BranchName },
    ],
    // ModifiedCount goes along with the id, so it has to come from the document as last loaded.
    approve: ({ Id, ModifiedCount }) => calls.approvePackageSplitSheet({ Id, ModifiedCount }),
    // The components make up the ticket, and the finished goods are added as its one main line.
    // Without the grant for purchase prices, blanks and asterisks take the place of numbers.
    // SubTotal is the ticket's own total, since 3 times a rounded 3.33 would give 9.99 for a cost
    // of 10.
    ticket(sheet) {
      const ticket = ticketOf('JG', sheet, costPrices())
      const { ItemName, ItemCode, Qty, Price } = finishedLine(sheet.header, sheet.lines)
      const isShown = session.hasInPriceGrant
      const finished = {
        ItemName,
        ItemCode,
        Price: isShown ? formatFloat(toNumber(Price)) : '    ',
        Qty,
        SubTotal: isShown ? formatFloat(toNumber(ticket.totalPrice)) : '**',
      }
      // The spread comes first, so that the type and main list given here win over any from the
      // ticket.
      return {
        printData: { ...ticket, orderType: '加工单: ', mainList: [finished] },
        templateVersion: 3,
      }
    },
  },
  success: {
    title: '审核成功',
    facts: ({ BranchName }) => [{ label: '生效门店', value: BranchName }],
    ways: ['detail', 'print', 'again'],
  },
} satisfies SheetFamily<Header>
