import { call } from '@/bll/call'
import { settings } from '@/common/config'
import { RootType } from '@/common/enums'
import type { ResponseEnvelope } from '@/common/records'

/** This service writes its envelope in lower case; the app's own refusals come in the usual one. */
interface Reply {
  code?: number
  data?: string
  message?: string
}

const createQrCode = call<{ TenantId?: number; UserId?: string }, unknown, Reply>({
  name: '微信公众号网页授权',
  key: 'CreateQrCode',
  newer: 'api/WxOfficialAccountUser/CreateQrCode',
  hostType: RootType.offAccount,
  header2: { Authorization: `Bearer ${settings.offAccountCredential}` },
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
