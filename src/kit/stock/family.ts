import { ticketOf } from '@/kit/sheet/detail/ticket'
import type {
  Fact,
  SheetFamily,
  SheetHeader,
  SheetListing,
  SheetRoutes,
  StoredSheet,
} from '@/kit/sheet/family'
import { costPrices } from '@/kit/sheet/prices'
import { flatRecord } from '@/kit/sheet/save'
import type { SheetCalls } from '@/services/sheetCalls'
import StockLine from './StockLine.vue'
import { writeStockLine } from './trade'

type Stored<Header extends SheetHeader> = StoredSheet<Header>['header']

/** What sets a family apart from the others by which goods move within the shop. */
interface StockFamily<Header extends SheetHeader, Routes> extends Pick<
  SheetFamily<Header>,
  'code' | 'name' | 'points'
> {
  routes: Routes
  lines: SheetFamily<NoInfer<Header>>['lines']
  calls: Omit<SheetCalls<Header>, 'list'> & { list: SheetListing['load'] }
  /** What is saved of the header besides branch and memo. */
  own(header: Header): object
  linesField?: string
  longestMemo?: number
  facts(header: Stored<Header>): Fact[]
  /** What else the last screen tells. */
  outcome?(header: Stored<Header>): Fact[]
  /** What the ticket says in its own way. */
  ticket?(header: Stored<Header>): object
}

/** A family that only the newer back end knows. */
export function stockFamily<Header extends SheetHeader, Routes extends SheetRoutes>({
  calls,
  own,
  linesField,
  longestMemo,
  facts,
  outcome,
  ticket,
  ...family
}: StockFamily<Header, Routes>): SheetFamily<Header> & { routes: Routes } {
  const { code, name } = family
  return {
    ...family,
    list: { load: calls.list, remove: calls.remove },
    saving: {
      load: calls.detail,
      add: calls.add,
      edit: calls.edit,
      record: (draft) =>
        flatRecord(
          draft,
          { Memo: draft.header.Memo, ...own(draft.header) },
          writeStockLine,
          linesField,
        ),
    },
    detail: {
      facts,
      line: StockLine,
      memo: { longest: longestMemo },
      approve: ({ Id, ModifiedCount }) => calls.approve({ Id, ModifiedCount }),
      ticket: (sheet) => ({
        printData: {
          ...ticketOf(code, sheet, costPrices()),
          orderType: `${name}: `,
          ...ticket?.(sheet.header),
        },
        templateVersion: 3,
      }),
    },
    success: {
      title: '提交成功',
      facts: (header) => [
        { label: '生效门店', value: header.BranchName },
        ...(outcome?.(header) ?? []),
      ],
      ways: ['detail', 'print', 'again'],
    },
  }
}
