import { handleSheetFormat, GetDecimalPrecision } from '@/bll/product'
import type { DocumentLine } from '@/bll/product/line'
import { isVarsen } from '@/common/edition'
import { formatFloat } from '@/common/numberFormat'

/** A document as its cart or its detail screen holds it. */
export interface SheetDraft {
  /** Absent until the document has been stored. */
  Id?: number
  ModifiedCount: number
  BranchId: number
  VendorId: number
  WarehouseId: number
  /** The handler. */
  WorkerId: number
  Memo: string
  /** The total of the lines, as their cart shows it. */
  Amount: number
  lines: DocumentLine[]
  /** The lines as they were loaded; none for a new document. */
  loaded: readonly DocumentLine[]
}

type Fields = Record<string, unknown>

/** What a family writes into its saves. */
export interface SheetSaving {
  /** Header fields besides `Id`, `BranchId` and `ModifiedCount`, for the older back end. */
  master: (draft: SheetDraft) => Fields
  /** The same for the newer one. */
  flat: (draft: SheetDraft) => Fields
  line: (line: DocumentLine, rowNo: number) => Fields
  /** The newer record's field with the lines. */
  linesField: string
}

interface LineChanges {
  added: DocumentLine[]
  /** With the `Id` under which each is stored. */
  modified: DocumentLine[]
  deleted: DocumentLine[]
}

/**
 * What has become of the loaded lines. A line of the cart is a stored one when its `Id` and its
 * goods both match; else it takes the first loaded line of its goods that is still free. Goods
 * found by a search carry their own id in `Id`, so `Id` alone says nothing.
 */
export function diffLines(
  loaded: readonly DocumentLine[],
  cart: readonly DocumentLine[],
): LineChanges {
  const free = new Set(loaded)
  const storedOf = new Map<DocumentLine, DocumentLine>()
  const match = (isSame: (stored: DocumentLine, line: DocumentLine) => boolean) => {
    for (const line of cart) {
      if (storedOf.has(line)) continue
      const stored = [...free].find((candidate) => isSame(candidate, line))
      if (!stored) continue
      storedOf.set(line, stored)
      free.delete(stored)
    }
  }
  match((stored, line) => stored.ItemId === line.ItemId && stored.Id === line.Id)
  match((stored, line) => stored.ItemId === line.ItemId)

  return {
    added: cart.filter((line) => !storedOf.has(line)).map((line) => ({ ...line, Id: undefined })),
    modified: cart.flatMap((line) => {
      const stored = storedOf.get(line)
      return stored ? { ...line, Id: stored.Id } : []
    }),
    deleted: [...free],
  }
}

/** The record that the tenant's back end takes to create or to change a document. */
export function saveRecord(draft: SheetDraft, saving: SheetSaving): Fields {
  const { added, modified, deleted } = diffLines(draft.loaded, numbered(draft.lines))
  const write = (line: DocumentLine) => saving.line(line, line.RowNo as number)
  const addedLines = added.map(write)
  const modifiedLines = modified.map((line) => ({ ...write(line), Id: line.Id }))
  const { Id, BranchId, ModifiedCount } = draft
  if (isVarsen()) {
    return {
      Id,
      BranchId,
      ...saving.flat(draft),
      ModifiedCount,
      [saving.linesField]: [
        ...addedLines,
        ...modifiedLines,
        ...deleted.map((line) => ({ Id: line.Id, ItemId: 0 })),
      ],
    }
  }
  return {
    Master: { ...(Id ? { Id, ModifiedCount } : {}), BranchId, ...saving.master(draft) },
    AddedItems: addedLines,
    ModifiedItems: modifiedLines,
    DeletedItems: deleted.map((line) => ({ Id: line.Id })),
  }
}

const numbered = (lines: DocumentLine[]) => lines.map((line, RowNo) => ({ ...line, RowNo }))

/** Number of a document as it travels: lists show it with dashes. */
export const withoutDashes = (sheetNo: string) => sheetNo.replaceAll('-', '')

/** Quantity, price and packages, as most families write them. */
export function goodsFields(line: DocumentLine): Fields {
  const decimals = GetDecimalPrecision('QtyFormat')
  const Qty = handleSheetFormat({ type: 'QtyFormat', value: line.Qty })
  const Price = handleSheetFormat({ type: 'PriceFormat', value: line.Price })
  const PackageFactor = line.PackageFactor || 1
  return {
    ItemId: line.ItemId,
    Qty,
    Price,
    Amount: formatFloat(Number(Qty) * Number(Price), 2),
    PackFactor: line.PackFactor,
    UnitName: line.UnitName,
    PackageCode: line.PackageCode,
    PackageUnit: line.PackageUnit,
    PackageFactor,
    PackageQty: formatFloat(Number(Qty) / PackageFactor, decimals),
  }
}
