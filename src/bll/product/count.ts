import { deepClone } from '@/common/copy'
import { formatFloat, sum } from '@/common/numberFormat'
import { showMessage, showToast } from '@/common/wxp'
import { dateStrAddDays, getDate } from '@/utils/date'
import {
  countPackages,
  setAmount,
  setPackSize,
  setQty,
  setQtyByPacks,
  stored,
  updateAmounts,
  wholeQty,
} from './arithmetic'
import type { DocumentLine, LineField } from './line'
import { toNumber } from './sheetFormat'

const MOST_PRICE = 999_999
const MOST_VALIDITY_DAYS = 9999
const MEMO_LENGTH = 64

/** What an input takes and shows. */
type Entry = number | string

/** A size in which the goods are packed. */
export interface PackageSize {
  Code: string
  UnitName: string
  /** Pieces in the package. */
  Factor: number
  checked?: boolean
}

/**
 * The quantity dialog of one line. Its inputs are bound to the accessors, each of which keeps the
 * rest of the line in step.
 */
export class Count {
  /** A copy: cart and list change only when the screen hands it to them. */
  countItem = {} as DocumentLine
  /** The line had a quantity when the dialog opened, which the one entered replaces. */
  hadQty = false
  /** Boxes are entered in place of pieces. */
  showBoxesCount = false
  showExtraCount = false
  showCount = false
  /** The amount is entered. */
  showSubTotal = false
  showItempackageDetail = false
  itempackageDetails: PackageSize[] = []
  showMoreField = false
  allowNagative = false
  /** The input that changed last, with what it showed and what the line was before. */
  entry = { name: '', shown: '', line: {} as Partial<DocumentLine> }

  enableNagative() {
    this.allowNagative = true
  }

  /** `onOpen` decides in place of the line's quantity whether the add-on input shows. */
  editItem(line: DocumentLine, onOpen?: () => void) {
    this.hadQty = toNumber(line.Qty) > 0
    this.countItem = deepClone(line)
    this.entry.name = ''
    if (onOpen) onOpen()
    else this.showExtraCount = this.hadQty
    this.showCount = true
    countPackages(this.countItem)
  }

  deleteItem() {
    Object.assign(this.countItem, { Qty: 0, OtherQty: 0 })
    this.closeCount()
  }

  closeCount() {
    this.showCount = false
  }

  isLegalPrice(): boolean {
    const isLegal = toNumber(this.countItem.Price) <= MOST_PRICE
    if (!isLegal) void showMessage(`商品价格不能高于${MOST_PRICE}`)
    return isLegal
  }

  isLegalNum(most = 999): boolean {
    const isLegal = wholeQty(this.countItem) <= most
    if (!isLegal) void showMessage(`商品数量不能高于${most}`)
    return isLegal
  }

  /** Refuses a negative quantity; true when there is none. */
  isNagativeCount(): boolean {
    const item = this.countItem
    item.Qty = toNumber(item.Qty)
    item.ExtraCount = toNumber(item.ExtraCount)
    const isLegal = item.Qty + item.ExtraCount >= 0
    if (!isLegal) showToast('数量不能为负数', 3000)
    return isLegal
  }

  /** Adds what waits to be added, and rounds the line as it will be stored. */
  updateCountValues() {
    const item = this.countItem
    item.Qty = wholeQty(item)
    item.Price = stored('PriceFormat', item.Price)
    item.subTotalPrice = stored('AmountFormat', item.subTotalPrice)
    item.subTotalSalePrice = stored('AmountFormat', item.subTotalSalePrice)
    item.ExtraCount = 0
  }

  /**
   * Takes what is typed into the input of this name. Each key reckons from the line as it was before
   * the first one: while "50" is typed, the "5" has changed it already. So the old value, which a
   * scan into the input gives back, brings the old line back too.
   */
  take(name: keyof Count, value: Entry, change: (item: DocumentLine) => void) {
    const item = this.countItem
    if (this.entry.name !== name)
      this.entry = { name, shown: String(this[name]), line: numbersOf(item) }
    Object.assign(item, this.entry.line)
    if (String(value) !== this.entry.shown) change(item)
  }

  get countItemCountLabel(): string {
    return this.hadQty ? '覆盖数量' : '数量'
  }

  get countItemCountValue(): Entry {
    return shownQty(this.allowNagative, this.countItem.Qty)
  }
  set countItemCountValue(value) {
    this.take('countItemCountValue', value, (item) => setQty(item, stored('QtyFormat', value)))
  }

  get countItemextraCountValue(): Entry {
    return this.countItem.ExtraCount || ''
  }
  set countItemextraCountValue(value) {
    this.take('countItemextraCountValue', value, (item) => {
      item.ExtraCount = stored('QtyFormat', value)
      updateAmounts(item)
    })
  }

  get boxesCountValue(): Entry {
    return shownQty(this.allowNagative, this.countItem.BoxesCount)
  }
  set boxesCountValue(value) {
    this.take('boxesCountValue', value, (item) =>
      setQtyByPacks(item, 'BoxesCount', stored('QtyFormat', value)),
    )
  }

  get packageCountValue(): Entry {
    return shownQty(this.allowNagative, this.countItem.PackageQty)
  }
  set packageCountValue(value) {
    this.take('packageCountValue', value, (item) =>
      setQtyByPacks(item, 'PackageQty', stored('QtyFormat', value)),
    )
  }

  get packFactorValue(): Entry {
    return this.countItem.PackFactor || 1
  }
  set packFactorValue(value) {
    const factor = Number(toNumber(value).toFixed(2))
    this.take('packFactorValue', value, (item) =>
      setPackSize(item, 'BoxesCount', factor > 0 ? factor : 1),
    )
  }

  get packageFactorValue(): Entry {
    return (this.showItempackageDetail && this.packageSize?.Factor) || 1
  }
  set packageFactorValue(value) {
    const item = this.countItem
    this.entry.name = ''
    setPackSize(item, 'PackageQty', toNumber(value) || 1)
    if (this.showItempackageDetail && this.packageSize) {
      item.PackageCode = this.packageSize.Code
      item.PackageUnit = this.packageSize.UnitName
    }
  }

  get packageSize(): PackageSize | undefined {
    return this.itempackageDetails.find(({ checked }) => checked)
  }

  get packageUnitName(): string {
    return this.packageSize?.UnitName ?? '包装'
  }

  get priceValue(): Entry {
    return this.countItem.Price
  }
  set priceValue(value) {
    if (Number.isNaN(Number(value))) return
    this.take('priceValue', value, (item) => {
      item.Price = value === '' ? '' : stored('PriceFormat', value)
      updateAmounts(item)
    })
  }

  get countItemOtherQty(): Entry {
    const qty = toNumber(this.countItem.OtherQty)
    return qty > 0 ? qty : ''
  }
  set countItemOtherQty(value) {
    this.take('countItemOtherQty', value, (item) => (item.OtherQty = stored('QtyFormat', value)))
  }

  /** The price follows the amount, or for a line without a quantity, the quantity does. */
  get subTotalPriceValue(): Entry {
    return this.countItem.subTotalPrice || ''
  }
  set subTotalPriceValue(value) {
    if (Number.isNaN(Number(value))) return
    this.take('subTotalPriceValue', value, (item) => setAmount(item, stored('AmountFormat', value)))
  }

  get rateValue(): string {
    const sale = toNumber(this.countItem.SalePrice)
    if (sale === 0) return '0%'
    return `${formatFloat((100 * sum(sale, -toNumber(this.countItem.Price))) / sale)}%`
  }

  /** The expiry date follows, by the shelf life. */
  get productionDateValue(): string {
    return this.countItem.ProductionDate || ''
  }
  set productionDateValue(date) {
    const item = this.countItem
    item.ProductionDate = date
    item.ValidityDate = daysAfter(date, item.ValidityDays)
  }

  get validityDaysValue(): Entry {
    return this.countItem.ValidityDays || ''
  }
  set validityDaysValue(value) {
    const item = this.countItem
    item.ValidityDays = value === '' ? '' : Math.min(toNumber(value), MOST_VALIDITY_DAYS)
    item.ValidityDate = daysAfter(item.ProductionDate, item.ValidityDays)
  }

  /** The production date follows, by the shelf life. */
  get validityDateValue(): string {
    return this.countItem.ValidityDate || ''
  }
  set validityDateValue(date) {
    const item = this.countItem
    item.ValidityDate = date
    item.ProductionDate = daysAfter(date, -toNumber(item.ValidityDays))
  }

  get memoValue(): string {
    return this.countItem.Memo || ''
  }
  set memoValue(memo) {
    this.countItem.Memo = memo.slice(0, MEMO_LENGTH)
  }

  onProductionDateChange(date: string) {
    if (date > getDate()) showToast('生产日期不能大于当前日期，请重新选择', 2000)
    else this.productionDateValue = date
  }

  onValidityDateChange(date: string) {
    const produced = daysAfter(date, -toNumber(this.countItem.ValidityDays))
    if (produced > getDate()) showToast('有效期不能大于当前日期+保质期，请重新选择', 2000)
    else this.validityDateValue = date
  }
}

/** What changes with an input. */
const RECKONED: LineField[] = [
  'Qty',
  'ExtraCount',
  'OtherQty',
  'PackFactor',
  'BoxesCount',
  'PackageQty',
  'Price',
  'Amount',
  'subTotalPrice',
  'subTotalSalePrice',
]
const numbersOf = (line: DocumentLine): Partial<DocumentLine> =>
  Object.fromEntries(RECKONED.map((name) => [name, line[name]]))

const shownQty = (allowNagative: boolean, value: unknown): Entry => {
  const qty = toNumber(value)
  return qty > 0 || (allowNagative && qty < 0) ? qty : ''
}

const daysAfter = (date: string | undefined, days: unknown) =>
  date ? dateStrAddDays(toNumber(days), date) : ''
