import { call } from '@/bll/call'
import type { DocumentLine } from '@/bll/product/line'
import { settings } from '@/common/config'
import { RootType } from '@/common/enums'
import type { ResponseEnvelope } from '@/common/records'
import { formatImage } from './product/reshape'

/** The account's own service writes its envelope in lower case; the app's refusals come in the usual one. */
interface AccountReply<Data> {
  code?: number
  data?: Data
  message?: string
}

const atAccount = {
  hostType: RootType.offAccount,
  header2: { Authorization: `Bearer ${settings.offAccountCredential}` },
}

/** `data` is 1 when the supplier is bound to the tenant's account and follows it. */
export const queryAuthorize = call<
  { tenantId: number; UserId: string },
  unknown,
  AccountReply<number>
>({
  ...atAccount,
  name: '查询供应商是否绑定并关注公众号',
  key: 'queryAuthorize',
  newer: 'api/WxOfficialAccountVendor/QueryAuthorize',
  send: 'postWithoutCom',
  isQuiet: true,
})

/** The same of an operator; 3 means it too. */
export const queryUserAuthorize = call<
  { UserId: string; App: string; TenantId: number },
  unknown,
  AccountReply<number>
>({
  ...atAccount,
  name: '查询商户是否绑定并关注公众号',
  key: 'queryAuthorize',
  newer: 'api/WxOfficialAccountUser/QueryAuthorize',
  send: 'postWithoutCom',
})

export const getAuthorize = call<object, unknown, AccountReply<unknown>>({
  ...atAccount,
  name: '微信公众号网页授权',
  key: 'GetAuthorize',
  newer: 'api/WxOfficialAccountUser/CreateAuthorize',
})

const createQrCode = call<{ TenantId?: number; UserId?: string }, unknown, AccountReply<string>>({
  ...atAccount,
  name: '微信公众号网页授权',
  key: 'CreateQrCode',
  newer: 'api/WxOfficialAccountUser/CreateQrCode',
})

/** The code by which an operator follows the official account, as the address of a picture. */
export async function getQrCode(
  params: { TenantId?: number; UserId?: string } = {},
): Promise<ResponseEnvelope<string> | undefined> {
  const reply = await createQrCode(params)
  if (!reply) return undefined
  const { Code, Message, code = Code, message = Message, data = '' } = reply
  return { Code: code, Message: message, Data: pictureAddress(data) }
}

/** How a picture of each kind begins in Base64. */
const beginnings = {
  '/9j/': 'jpeg',
  iVBORw0KGgo: 'png',
  R0lGODlh: 'gif',
  UklGR: 'webp',
}

/** The service answers with an address, or with a picture in Base64. */
function pictureAddress(data: string): string {
  const known = Object.entries(beginnings).find(([beginning]) => data.startsWith(beginning))
  if (!known && /^(data:image\/|https?:\/\/|\/|$)/.test(data)) return data
  return `data:image/${known?.[1] ?? 'png'};base64,${data}`
}

/** Tells a supplier of an approved purchase order, by a message that links to it. */
export interface OrderNotice {
  SheetId: number
  TenantId: number
  VendorId: string
  UserId: string
  MessageType: 4
  /** The link. */
  Pagepath: string
  Content: Record<
    'first' | 'keyword1' | 'keyword2' | 'keyword3' | 'keyword4' | 'keyword5' | 'remark',
    string
  >
}

export const sendMessage = call<OrderNotice>({
  name: '发送采购订单给供应商',
  key: 'SendMessage',
  newer: 'qvtool/purchase/SendMessage',
  send: 'postWithoutCom',
  writes: true,
  isQuiet: true,
})

export interface OrderCode {
  /** Opens the order to whoever has it. */
  Token: string
  /** A QR code that leads to the order: a PNG picture in Base64. */
  Data: string
}

export const createQrcode = call<OrderNotice & { UserType: 1 }, OrderCode>({
  name: '生成图片二维码',
  key: 'createQrcode',
  newer: 'qvtool/purchase/CreateQrcode',
  send: 'postWithoutCom',
  cacheTime: 200,
  isQuiet: true,
})

/** A purchase order as its supplier may see it. */
export interface OrderForSupplier {
  SheetNo: string
  BranchName: string
  VendorName: string
  WarehouseId?: number
  WarehouseName?: string
  Address: string
  Memo?: string | null
  Items: DocumentLine[]
}

/** Asks the back end that a link names, which `isOwnHost` has approved. */
export async function officialGetDetail(order: { token: string }, useCache: boolean, host: string) {
  const reply = await call<{ token: string }, OrderForSupplier>({
    name: '公众号获取采购订单详情',
    key: 'SendMessage',
    older: `${host}qvtool/purchase/QuerySheetInfoByCode`,
    hostType: RootType.self,
    send: 'getWithoutCom',
    cacheTime: 200,
    answer(answer) {
      formatImage(answer.Data?.Items)
      return answer
    },
    has: { Data: { Items: [] } },
  })(order, useCache)
  return reply?.Message?.includes('过期') ? { ...reply, Message: '订单信息已过期' } : reply
}

/** Whether a host that a link names is one of the back ends that this app was built for. */
export const isOwnHost = (host: unknown): host is string =>
  Object.values(settings.hosts).some(({ business }) => business === host)
