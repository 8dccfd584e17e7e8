import { getHost } from '@/common/config'
import { session } from '@/common/session'
import type { Options } from '@/common/wxp'
import type { DocumentLine, LineField } from '@/bll/product'
import { isOwnHost, type OrderForSupplier } from '@/services/officialAccount'
import type { StoredOrder } from '@/services/poSheet'
import { routes } from '../orderRoutes'

/** Who shared an order, and on which back end it lies. */
export interface Sharer {
  openId: string
  branchId: number
  shopid: number
  operatorId: number
  host: string
}

/** The order itself, in links that carry it along. */
interface CarriedOrder {
  sheetId: number
  orderCode: string
  selectBranchName?: string
  selectBranchAddress?: string
  branchName: string
  memo?: string | null
  hasInPriceGrant: boolean
  vendorId: number
  vendorCode?: string
  vendorName?: string
}

/** What a link tells the screen that it opens: the order, or a token to ask for it with. */
export interface ShareLink {
  sharer: Sharer
  token?: string
  order?: OrderForSupplier
}

const sharer = (): Sharer => ({
  openId: session.openId,
  branchId: session.branchId,
  shopid: session.tenantId,
  operatorId: session.operatorId,
  host: getHost(),
})

function linkWith(options: Record<string, unknown>): string {
  const query = Object.entries({ way: '0', ...options }).map(([name, value]) => {
    const text = typeof value === 'string' ? value : JSON.stringify(value)
    return `${name}=${encodeURIComponent(text)}`
  })
  return `/${routes.detail}?${query.join('&')}`
}

/** Leads to the order with this token. The back end adds the token itself where it sends links. */
export const linkByToken = (token?: string) =>
  linkWith({ orderData: sharer(), ...(token && { token }) })

/** What the supplier is shown of a line; our own prices and stock are not theirs to know. */
const shownFields: LineField[] = [
  'ItemId',
  'ItemCode',
  'ItemName',
  'SelfCode',
  'ImagePath',
  'UnitName',
  'Qty',
  'OtherQty',
  'PackFactor',
  'Price',
  'Amount',
]

const forSupplier = (line: DocumentLine) =>
  Object.fromEntries(shownFields.map((name) => [name, line[name]]))

/** Carries the order along. */
export function linkWithLines({ header, lines }: StoredOrder): string {
  const order: CarriedOrder = {
    sheetId: header.Id,
    orderCode: header.SheetNo,
    selectBranchName: header.BranchName,
    selectBranchAddress: header.BranchAddress,
    branchName: session.branchName,
    memo: header.Memo,
    hasInPriceGrant: session.hasInPriceGrant,
    vendorId: header.VendorId,
    vendorCode: header.VendorCode,
    vendorName: header.VendorName,
  }
  return linkWith({ carts: lines.map(forSupplier), orderData: { ...order, ...sharer() } })
}

/** Nothing, unless the link names a back end of ours. */
export function readLink({ orderData, carts, token }: Options): ShareLink | undefined {
  const data = readJson(orderData) as (Sharer & Partial<CarriedOrder>) | null | undefined
  if (!data || !isOwnHost(data.host)) return undefined
  const lines = readJson(carts)
  return {
    sharer: data,
    token: token as string | undefined,
    order:
      data.orderCode && Array.isArray(lines)
        ? {
            SheetNo: data.orderCode,
            BranchName: data.selectBranchName ?? '',
            VendorName: data.vendorName ?? '',
            Address: data.selectBranchAddress ?? '',
            // Links have carried a missing memo as this text.
            Memo: data.memo === 'null' ? '' : data.memo,
            Items: lines as DocumentLine[],
          }
        : undefined,
  }
}

function readJson(text: unknown): unknown {
  try {
    return JSON.parse(String(text))
  } catch {
    return undefined
  }
}
