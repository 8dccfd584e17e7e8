/*
 * Shapes a requisition draft into the record that the back end stores. Both exported builders
 * share `headerFields` and split by edition: `flatRecord` with fuller lines where `isVarsen`
 * holds, `changeSet` with shorter lines elsewhere.
 */
import type { DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { isMorvel, isOnlyVarsen, isVarsen } from '@/common/edition'
import { formatFloat, times } from '@/common/numberFormat'
import { amountOf } from '@/kit/delivery/lines'
import { changeSet, flatRecord, goodsFields, type SheetDraft } from '@/kit/sheet/save'
import { branchIds, type RequisitionHeader } from '@/services/requireSheet'
import { getDate } from '@/utils/date'

type Draft = SheetDraft<RequisitionHeader>

/**
 * Also asked by `useTemplates`, so the editions that load templates are the same ones that send a
 * template's Id.
 */
export const hasTemplates = () => isOnlyVarsen() || isMorvel()

/**
 * A date in the header wins. Without one, a stored sheet outside `isVarsen` gets `getDate()`, and
 * others get an empty string. A template Id of 0 is sent as null.
 */
function headerFields({ header, amount }: Draft) {
  const { Id, Memo, ItemRequiredTemplateId } = header
  return {
    ...branchIds(header),
    // The older back end wants a day in any case.
    ValidDate: header.ValidDate || (Id && !isVarsen() ? getDate() : ''),
    Amount: amount,
    Memo,
    ...(hasTemplates() && { ItemRequiredTemplateId: ItemRequiredTemplateId || null }),
  }
}

function newerLine(line: DocumentLine): Record<string, unknown> {
  const fields = goodsFields(line)
  return {
    ...fields,
    Amount: amountOf(fields),
    ItemPackType: line.ItemPackType ?? '',
    UnitId: line.UnitId ?? 0,
    ProductionDate: line.ProductionDate ?? '',
    PurchaseTax: line.PurchaseTax ?? 0,
    Memo: line.Memo ?? '',
    LocationCode: line.LocationCode,
    LocationName: line.LocationName,
  }
}

const olderLine = (line: DocumentLine) => ({
  ItemId: line.ItemId,
  Qty: line.Qty,
  Price: line.Price,
  Amount: amountOf(line),
  PackFactor: line.PackFactor,
  ItemPackType: line.ItemPackType ?? '',
  UnitId: line.UnitId ?? 0,
  UnitName: line.UnitName,
})

/** What a cart stores. */
export function requisitionRecord(draft: Draft) {
  if (!isVarsen()) {
    return changeSet(draft, headerFields(draft), (line, RowNo) => ({ ...olderLine(line), RowNo }))
  }
  const write = (line: DocumentLine) => {
    const fields = newerLine(line)
    // Only a requisition that has no Id yet gets `RealQty`, equal to what was ordered.
    return draft.header.Id ? fields : { ...fields, RealQty: fields.Qty }
  }
  return flatRecord(draft, headerFields(draft), write, 'SheetDetails')
}

/** What stores another memo: the same lines, on the newer back end with their taxes. */
export const memoRecord = (draft: Draft) =>
  isVarsen()
    ? flatRecord(
        draft,
        headerFields(draft),
        (line) => ({ ...newerLine(line), ...taxesOf(line) }),
        'SheetDetails',
      )
    : changeSet(draft, headerFields(draft), olderLine)

/**
 * The price includes the tax, and the rate is a fraction. A price of 113 at 0.13 is 100 without
 * tax; for 2 pieces that makes 200 of 226, which leaves 26 as tax. Taking the tax as the remainder
 * keeps both parts adding up to the whole despite rounding.
 */
function taxesOf({ Price, Qty, PurchaseTax }: DocumentLine) {
  const ExcludingTaxPrice = formatFloat(toNumber(Price) / (1 + toNumber(PurchaseTax)))
  const ExcludingTaxAmount = formatFloat(times(Number(ExcludingTaxPrice), Qty))
  const whole = Number(formatFloat(times(toNumber(Price), Qty)))
  const TaxAmount = formatFloat(whole - Number(ExcludingTaxAmount))
  return { ExcludingTaxPrice, ExcludingTaxAmount, TaxAmount }
}
