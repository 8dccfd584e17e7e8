import { GetDecimalPrecision, type DocumentLine } from '@/bll/product'
import { toNumber } from '@/bll/product/sheetFormat'
import { formatFloat, times } from '@/common/numberFormat'
import { diffLines, type SheetDraft } from '@/kit/sheet/save'
import type { DistributionHeader } from '@/services/distributionCalls'

type Draft = SheetDraft<DistributionHeader>

/** What is sent to store a shipment, with its lines as `write` tells them. */
export const shipmentRecord = ({ header, lines, stored }: Draft, write = distributionFields) =>
  distributionRecord(header, orderedChanges(stored, lines, write))

/** What is sent at either end, with the lines as that end writes them. */
export function distributionRecord<Line>(header: Draft['header'], SheetDetails: readonly Line[]) {
  const { Id, BranchId, DBranchId, WarehouseId, ModifiedCount, VoucherNo, Memo } = header
  return { Id, BranchId, DBranchId, WarehouseId, ModifiedCount, VoucherNo, SheetDetails, Memo }
}

/**
 * The back end leaves stored lines in their places and puts new ones behind them. So that the
 * document reads like its cart, stored lines that stand behind a new one go and come again.
 */
function orderedChanges(
  stored: readonly DocumentLine[],
  cart: readonly DocumentLine[],
  write: typeof distributionFields,
) {
  const placed = cart.map((line, RowNo) => ({ ...line, RowNo }))
  const { added, modified, deleted } = diffLines(stored, placed)
  const firstNew = added[0] ? placeOf(added[0]) : Infinity
  const moved = modified.filter((line) => placeOf(line) > firstNew)

  return [
    ...[...added, ...modified]
      .toSorted((one, other) => placeOf(one) - placeOf(other))
      .map((line) => ({
        ...write(line),
        Id: moved.includes(line) ? 0 : (line.Id ?? 0),
        ItemId: line.ItemId,
      })),
    ...[...deleted, ...moved].map((line) => ({ ...write(line), Id: line.Id, ItemId: 0 })),
  ]
}

const placeOf = ({ RowNo }: DocumentLine) => Number(RowNo)

/** What both ends write of a line. */
export function distributionFields(line: DocumentLine) {
  const decimals = GetDecimalPrecision('QtyFormat')
  const PackageFactor = line.PackageFactor || 1
  const Qty = formatFloat(toNumber(line.Qty), decimals)
  const Price = formatFloat(toNumber(line.Price), GetDecimalPrecision('PriceFormat'))
  return {
    Qty,
    Price,
    OriginalQty: line.OriginalQty ?? 0,
    Amount: formatFloat(times(Number(Qty), Number(Price))),
    Name: line.ItemName,
    PackageFactor,
    ItemPackType: line.ItemPackType ?? '',
    UnitId: line.UnitId,
    UnitName: line.UnitName,
    LargeQty: formatFloat(toNumber(line.Qty) / (line.PackFactor || 1), decimals),
    PackageCode: line.PackageCode ?? '',
    PackageUnit: line.PackageUnit ?? '',
    PackageQty: formatFloat(toNumber(line.Qty) / PackageFactor, decimals),
    ProductionDate: line.ProductionDate ?? '',
    PurcPrice: line.PurcPrice || 0,
  }
}
