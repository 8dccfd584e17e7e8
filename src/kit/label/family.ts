/*
 * Builds the cart families for sheets of labels. The lines of a cart go one of two ways: `record`
 * turns them into a sheet that `add` stores, or `instead` hands them through `labelOf` to the
 * printing page. `markdownFamily` is the same family with a dialog for each line, whose values
 * `check` tests and `entered` writes into the line.
 */
import { h, type FunctionalComponent } from 'vue'
import type { Count, DocumentLine } from '@/bll/product'
import { session } from '@/common/session'
import { open } from '@/common/wxp'
import { titleSaveSheet, type LabelSheet } from '@/services/product'
import type { CartFamily, SheetSaving, SheetTrade } from '../sheet/family'
import { labelOf } from './labelOf'
import { isDiscounted, isMarkable, markDown, type Markdown, type MarkedLine } from './markdown'
import MarkdownInputs from './MarkdownInputs.vue'

const PRINTING = '/pages/pageLabelPrint/printSet/printSet'

/** Goods with a number of labels each, which the shop's computer prints, or this phone at once. */
export const labelFamily = (
  success: string,
  lines: Pick<SheetTrade, 'search' | 'most' | 'inputs'> & Partial<SheetTrade>,
  { memo, ...saving }: Pick<Partial<SheetSaving>, 'check'> & { memo?(): string | undefined } = {},
): CartFamily => ({
  routes: {},
  points: {},
  lines: { prices: () => 'alone', facts: () => [], ...lines },
  saving: {
    ...saving,
    // `memo` is called when the sheet is built, so it gives the text of that moment. Only
    // undefined leaves `Memo` out; an empty text is still sent.
    record: ({ lines: labels }): LabelSheet => ({
      BranchId: session.branchId,
      Master: {
        BranchId: session.homeselectBranchId,
        TenantId: session.tenantId,
        ...(memo?.() !== undefined && { Memo: memo() }),
      },
      AddedItems: labels.map(labelLine),
    }),
    // The service calls the number `SheetNoFormat`, the cart `SheetNo`. A reply without an id or a
    // number gets null as its `Data` and keeps its other fields; a missing reply is passed on as
    // it is.
    async add(sheet) {
      const reply = await titleSaveSheet(sheet as LabelSheet)
      const { SheetId, SheetNoFormat: SheetNo } = reply?.Data ?? {}
      return reply && { ...reply, Data: SheetId && SheetNo ? { SheetId, SheetNo } : null }
    },
    staysOpen: ({ SheetId: id, SheetNo: sheetNoFormat }) => open(success, { sheetNoFormat, id }),
    instead: {
      text: '标签打印',
      // Only a page that closes with exactly true counts as printed.
      run: async (labels) => (await open(PRINTING, { data: labels.map(labelOf) }).closed) === true,
    },
  },
})

const labelLine = ({ ItemId, Qty, Price, ItemDisCountCode }: DocumentLine) => ({
  ItemId,
  Qty,
  Price: Number(Price),
  ...(typeof ItemDisCountCode === 'string' && { DiscountCode: ItemDisCountCode }),
})

/** The same for goods that sell for less, each by its own dialog. */
export function markdownFamily(
  success: string,
  markdown: Markdown,
  lines: Required<Pick<SheetTrade, 'search' | 'head'>>,
): CartFamily {
  // Made once for the family and not inside `inputs`: Vue takes a new function for another
  // component, and would mount the dialog again and lose its state.
  const inputs: FunctionalComponent<{ count: Count }> = (given) =>
    h(MarkdownInputs, { ...given, markdown })
  return labelFamily(success, {
    ...lines,
    most: 99,
    plusAsks: true,
    inputs: () => [inputs],
    check: (line) => isMarkable(markdown, line as MarkedLine),
    // All three values are worked out before the first is written, so the amount and the code
    // still see the `Price` from before.
    entered: (line) => markDown(markdown, line as MarkedLine),
    lineFacts: (line) => [
      `【${isDiscounted(line) ? '折扣' : '特价'}条码】${String(line.ItemDisCountCode)}`,
    ],
  })
}
