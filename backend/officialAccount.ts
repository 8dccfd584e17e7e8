/*
 * Lets suppliers open a purchase order by a link that expires, and answers for the account that
 * operators and suppliers follow. shareOrder files an order under a new token, and showOrder later
 * finds it by that token alone. In the same way showFollowCode notes an operator, which changes
 * what followsAccount tells. Both records are kept per world in weak maps, so they go when the
 * world does.
 */
import { crc32, deflateSync } from 'node:zlib'
import { encode, renderSVG } from 'uqr'
import { purchaseOrders } from './purchaseOrders'
import { ok, refuse, type Answer, type Area, type Ask } from './server'
import type { Tenant, World } from './world'

interface Shared {
  /**
   * Kept because the reader brings only a token; the order is read as the tenant that shared it.
   */
  tenant: Tenant
  SheetId: number
  /** Milliseconds since 1970. */
  expires: number
}

interface Notice {
  SheetId: number
  /**
   * The token is added with &, so the path is expected to have a query already.
   */
  Pagepath: string
}

/**
 * Seven days, 604,800,000 milliseconds.
 */
const LIFETIME = 7 * 24 * 3_600_000

/** The orders that their suppliers may see, by token. */
const sharedOrders = new WeakMap<World, Map<string, Shared>>()

function sharedIn(world: World): Map<string, Shared> {
  const known = sharedOrders.get(world) ?? new Map<string, Shared>()
  // Needed on first use, or the new map would be lost together with its token.
  sharedOrders.set(world, known)
  return known
}

function shareOrder({ world, tenant, params }: Ask<Notice>) {
  const Token = crypto.randomUUID().replaceAll('-', '')
  const { SheetId, Pagepath } = params
  // Only the Id is kept, so the link shows the order as it is when opened, not as it was when
  // shared.
  sharedIn(world).set(Token, { tenant, SheetId, expires: Date.now() + LIFETIME })
  return ok({ Token, Data: codePicture(`http://localhost:5173/#${Pagepath}&token=${Token}`) })
}

/**
 * Taken from the other area when this module loads, so the name must match a call there. Only
 * tenant and params are passed, and the handler must manage with those.
 */
const readOrder = purchaseOrders.calls['qvtool/ClientQVTool/GetPOSheetDetails'] as (
  ask: Partial<Ask<{ SheetId: number }>>,
) => Answer & {
  QvToolStockSheetModel: Record<string, unknown>
  StockSheetDetailList: unknown
}

function showOrder({ world, params }: Ask<{ token: string }>) {
  const shared = sharedIn(world).get(params.token)
  // An unknown token and an expired one get the same answer.
  if (!shared || shared.expires < Date.now()) return refuse('该链接已过期')
  const { tenant, SheetId } = shared
  const { QvToolStockSheetModel: order, ...reply } = readOrder({ tenant, params: { SheetId } })
  // Must come before the fields of the order are read, since a refusal need not contain an order.
  if (reply.Code !== 0) return reply
  // Fields are named one by one, so nothing else of the order reaches the supplier.
  return ok({
    SheetNo: order.SheetNo,
    BranchName: order.BranchName,
    VendorName: order.VendorName,
    WarehouseId: order.WarehouseId,
    WarehouseName: order.WarehouseName,
    Address: order.BranchAddress,
    Memo: order.Memo,
    Items: reply.StockSheetDetailList,
  })
}

/** The account's own service writes its envelope in lower case. */
const told = (data: unknown) => Response.json({ code: 0, data, message: '' })

/**
 * Pixels along each side of a module. With the margin on both sides, a code of 25 modules is (25 +
 * 8) × 8 = 264 pixels wide.
 */
const MODULE = 8
const MARGIN = 4

/** A QR code as a PNG picture in Base64, in shades of grey. */
export function codePicture(text: string): string {
  const { data, size } = encode(text, { border: MARGIN })
  // PNG wants a filter byte before each row of pixels; 0 means unfiltered. Dark is 0 and light
  // 255.
  const row = (line: boolean[]) => [
    0,
    ...line.flatMap((dark) => Array(MODULE).fill(dark ? 0 : 255)),
  ]
  const pixels = data.flatMap((line) => Array(MODULE).fill(row(line)).flat())
  // Width, height and bit depth are written; the last four bytes stay 0, which stands for
  // greyscale, deflate, standard filtering and no interlacing.
  const head = Buffer.alloc(13)
  head.writeUInt32BE(size * MODULE, 0)
  head.writeUInt32BE(size * MODULE, 4)
  head.writeUInt8(8, 8)
  const signature = Buffer.from('89504e470d0a1a0a', 'hex')
  const parts = [part('IHDR', head), part('IDAT', deflateSync(Buffer.from(pixels))), part('IEND')]
  return Buffer.concat([signature, ...parts]).toString('base64')
}

/**
 * The length counts the content alone, but the checksum covers the name too. Readers reject a
 * chunk if either is wrong.
 */
function part(name: string, content = Buffer.alloc(0)): Buffer {
  const named = Buffer.concat([Buffer.from(name), content])
  const length = Buffer.alloc(4)
  length.writeUInt32BE(content.length)
  const sum = Buffer.alloc(4)
  sum.writeUInt32BE(crc32(named))
  return Buffer.concat([length, named, sum])
}

/** The operators who have been shown the code, and scanned it. */
const invited = new WeakMap<World, Set<string>>()

function showFollowCode({ world, params: { UserId = '' } }: Ask<{ UserId?: string }>) {
  // Copies the earlier set and adds to it, so operators invited before stay invited; with none
  // yet, the copy starts empty.
  invited.set(world, new Set(invited.get(world)).add(UserId))
  const code = renderSVG(`http://localhost/follow?user=${UserId}`)
  // The SVG has to be escaped, as a # in it would end the data URL.
  return told(`data:image/svg+xml,${encodeURIComponent(code)}`)
}

/** Everybody follows the account, the second operator only once invited. The fourth isn't known. */
function followsAccount({ world, params: { UserId } }: Ask<{ UserId: string }>) {
  if (UserId.endsWith('04')) return Response.json({ code: 500, message: '用户不存在' })
  // A UserId that ends in 02 gets 2 until showFollowCode has run for it in this world, then 1.
  return told(UserId.endsWith('02') && !invited.get(world)?.has(UserId) ? 2 : 1)
}

export const officialAccount: Area = {
  calls: {
    'qvtool/purchase/CreateQrcode': shareOrder,
    'qvtool/purchase/SendMessage': () => ok(),
    'api/WxOfficialAccountUser/CreateQrCode': showFollowCode,
    'api/WxOfficialAccountUser/CreateAuthorize': () => told('http://localhost/authorize'),
  },
  openCalls: {
    'qvtool/purchase/QuerySheetInfoByCode': showOrder,
    // Every other supplier follows the account.
    'api/WxOfficialAccountVendor/QueryAuthorize': ({ params }: Ask<{ UserId: string }>) =>
      told(Number(params.UserId) % 2),
    'api/WxOfficialAccountUser/QueryAuthorize': followsAccount,
  },
}
