import { toNothing } from '@/common/failures'
import type { ResponseEnvelope } from '@/common/records'
import { succeeded } from '@/common/succeeded'
import { getDeliverySheetItem, getItemDetails, queryItemInfo } from '@/services/product'

type Figures = Record<string, number | string | null>

const SALES = [
  'BiweekSaleQty',
  'BiweekSaleQtyDaily',
  'MonthSaleQty',
  'MonthSaleQtyDaily',
  'WeekSaleQty',
]
const OLDER = [
  ...SALES,
  'ProcurementZTNum',
  'QuantityStock',
  'DCBranchQuantityStock',
  'DCBranchType',
]
const NEWER = [...SALES, 'StockQty', 'DStockQty', 'Caigoustock', 'BranchType']

/** Sales and stock of the goods in the quantity dialog. Until they have come there are dots. */
export class ItemReference {
  data: Figures = {}

  constructor(public show: boolean) {
    this.initItemReference()
  }

  initItemReference() {
    this.data = filled(OLDER, '...')
  }

  initItemReferenceNew() {
    this.data = filled(NEWER, '...')
  }

  /** For a distribution application: the branch that asks, the one that delivers, and its tenant. */
  async getItemReferenceForPs(
    ItemCode: string,
    BranchId?: number | '',
    DCBranchId?: number | '',
    SelectTenantId?: number | '',
    SelectBranchId?: number | '',
  ) {
    const params = { ItemCode, BranchId, DCBranchId, SelectTenantId, SelectBranchId }
    const request = getDeliverySheetItem(given(params), true)
    await load(this, OLDER, request, ({ ItemData }) => ItemData)
  }

  async getItemReference(params: Parameters<typeof getItemDetails>[0]) {
    const request = getItemDetails(given(params), true)
    await load(this, OLDER, request, ({ ItemData }) => ItemData)
  }

  /** Each kind of document has a path of its own. */
  async getItemReferenceNew(params: object, path: string) {
    if (!path) return
    const request = queryItemInfo(params, path)
    await load(this, NEWER, request, ({ Data }) => ({ ...Data.result, ...Data.saleResult }))
  }
}

async function load<Reply extends ResponseEnvelope>(
  reference: ItemReference,
  names: string[],
  request: Promise<Reply | undefined>,
  figuresOf: (reply: Reply) => Figures,
) {
  // A record of its own: when another has taken its place, the answer comes too late.
  reference.data = { ...reference.data }
  const { data } = reference
  const reply = await request.catch(toNothing)
  if (reference.data !== data || !succeeded(reply)) return
  const figures = Object.entries({ ...filled(names, 0), ...figuresOf(reply) })
  reference.data = Object.fromEntries(figures.map(([name, figure]) => [name, figure || 0]))
}

const filled = (names: string[], figure: string | number): Figures =>
  Object.fromEntries(names.map((name) => [name, figure]))

/** The record without its empty fields. */
const given = <T extends object>(params: T) =>
  Object.fromEntries(Object.entries(params).filter(([, value]) => value)) as {
    [Name in keyof T]: Exclude<T[Name], ''>
  }
