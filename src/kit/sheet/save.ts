import { handleSheetFormat, GetDecimalPrecision } from '@/bll/product'
import type { DocumentLine } from '@/bll/product/line'
import { formatFloat, times } from '@/common/numberFormat'
import type { SheetHeader, StoredFields } from '@/services/sheetCalls'
import { sideBySide, type StoredLine } from './sideBySide'

export { withoutDashes } from '@/services/sheetCalls'

/** A document as its cart or its detail screen holds it. */
export interface SheetDraft<Header extends SheetHeader = SheetHeader> {
  /** Without `Id` until the document has been stored. */
  header: Header & Partial<StoredFields>
  lines: DocumentLine[]
  /** The lines that the back end knows; none of a new document. */
  stored: readonly DocumentLine[]
  /** What the lines come to, as the operator sees it. */
  amount: number
}

type Fields = Record<string, unknown>
/** What a family writes of a line. */
type WriteLine = (line: DocumentLine, rowNo: number) => Fields

interface LineChanges<Known, Line> {
  added: Line[]
  /** With the `Id` under which each is stored. */
  modified: Line[]
  deleted: Known[]
}

/** What has become of the loaded lines. */
export function diffLines<Known extends StoredLine, Line extends StoredLine>(
  loaded: readonly Known[],
  cart: readonly Line[],
): LineChanges<Known, Line> {
  const rows = sideBySide(cart, loaded)
  return {
    added: rows.flatMap(([line, stored]) => (line && !stored ? { ...line, Id: undefined } : [])),
    modified: rows.flatMap(([line, stored]) => (line && stored ? { ...line, Id: stored.Id } : [])),
    deleted: rows.flatMap(([line, stored]) => (stored && !line ? stored : [])),
  }
}

/**
 * One record for the newer back end: the header's `own` fields, and a list with the added lines, the
 * stored ones, and those that are to go.
 */
export function flatRecord(
  { header, ...draft }: SheetDraft,
  own: Fields,
  write: WriteLine,
  linesField = 'StockSheetDetails',
): Fields {
  const { added, modified, deleted } = changesOf(draft, write)
  const { Id, BranchId, ModifiedCount } = header
  return {
    Id,
    BranchId,
    ModifiedCount,
    ...own,
    [linesField]: [
      ...added,
      ...modified,
      ...deleted.map(({ Id: line }) => ({ Id: line, ItemId: 0 })),
    ],
  }
}

/** The same for the older back end, which takes the three kinds of lines apart. */
export function changeSet({ header, ...draft }: SheetDraft, own: Fields, write: WriteLine): Fields {
  const { added, modified, deleted } = changesOf(draft, write)
  const { Id, BranchId, ModifiedCount } = header
  return {
    Master: { ...(Id ? { Id, ModifiedCount } : {}), BranchId, ...own },
    AddedItems: added,
    ModifiedItems: modified,
    DeletedItems: deleted,
  }
}

function changesOf({ lines, stored }: Pick<SheetDraft, 'lines' | 'stored'>, write: WriteLine) {
  const numbered = lines.map((line, RowNo) => ({ ...line, RowNo }))
  const { added, modified, deleted } = diffLines(stored, numbered)
  const written = (line: (typeof numbered)[number]) => write(line, line.RowNo)
  return {
    added: added.map(written),
    modified: modified.map((line) => ({ ...written(line), Id: line.Id })),
    deleted: deleted.map(({ Id }) => ({ Id })),
  }
}

/**
 * Quantity, price and packages, as most families write them. What a line hasn't is sent empty: a
 * stored one keeps whatever isn't named.
 */
export function goodsFields(line: DocumentLine): Fields {
  const decimals = GetDecimalPrecision('QtyFormat')
  const Qty = handleSheetFormat({ type: 'QtyFormat', value: line.Qty })
  const Price = handleSheetFormat({ type: 'PriceFormat', value: line.Price })
  const PackageFactor = line.PackageFactor || 1
  return {
    ItemId: line.ItemId,
    Qty,
    Price,
    Amount: formatFloat(times(Number(Qty), Number(Price)), 2),
    PackFactor: line.PackFactor,
    UnitName: line.UnitName,
    PackageCode: line.PackageCode ?? '',
    PackageUnit: line.PackageUnit ?? '',
    PackageFactor,
    PackageQty: formatFloat(Number(Qty) / PackageFactor, decimals),
  }
}
