import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { loggedInBackend } from '../../../../backend/testing'
import { resetSession } from '@/common/session'
import { platform, type ShareContent } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { showScreen } from '@/kit/home/testing'
import { dialogState } from '@/platform/browser/dialogs'
import { placeOfAddress } from '@/platform/screens/place'
import { queryAuthorize } from '@/services/officialAccount'
import CheckOrderDetail from '../checkOrderDetail/checkOrderDetail.vue'
import { purchaseOrder } from '../family'
import OrderSuccess from '../orderSuccess/orderSuccess.vue'
import { drawPoster } from './poster'

const { list: listing, saving, detail } = purchaseOrder

/** An order that has just been approved, on the screen that offers to share it. */
async function shareOrder(edition: 'varsen' | 'rt', VendorId = 0) {
  const backend = await loggedInBackend(edition)
  const days = { begin: '2020-01-01', end: '2099-12-31' }
  const list = await listing.load({ PageIndex: 0, SheetNo: '', Status: 1, VendorId, ...days })
  // An empty list leads to id 0, and the check below then stops the test with a clear error if no
  // sheet comes back.
  const sheet = await saving.load({ SheetId: list?.rows[0]?.Id ?? 0 })
  if (!sheet) throw new Error('There is no approved order')
  // Calls the family's hook directly instead of approving on a screen; it is notifySupplier, which
  // asks QueryAuthorize.
  detail.approved(sheet)
  const screen = showScreen(OrderSuccess, { type: 'share', sheet })
  const asked = (path: string) => backend.received.filter((call) => call.path.endsWith(path))
  // notifySupplier returns nothing to await, so the request's arrival is the sign that it has
  // started. A length of 0 keeps the wait going.
  await vi.waitUntil(() => asked('QueryAuthorize').length)
  /** The link that the phone would share now. */
  const link = () => {
    // The hook is called anew each time, so a token that arrives later shows up in the next link.
    // Without a hook the link is empty text.
    const [share] = screen.hooks.share
    return (share?.() as ShareContent | undefined)?.path ?? ''
  }
  return { backend, sheet, asked, link }
}

/** Opens a link as somebody who isn't logged in. */
function openLink(link: string) {
  // The link must be made before this point, because its sharer is read from the session that is
  // reset here.
  resetSession()
  showScreen(CheckOrderDetail, placeOfAddress(link)?.options)
}

const shown = () => document.querySelector('main')?.textContent ?? ''
const message = () => vi.waitUntil(() => dialogState.modal?.content)

beforeEach(() => {
  // Answers a dialog that an earlier test left open; otherwise message() could return its text at
  // once.
  dialogState.modal?.answer(false)
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

// Each row pairs an edition with the kind of link it makes: one asks for the order by token, the
// other carries the lines.
test.each([
  ['varsen', /token=/],
  ['rt', /carts=/],
] as const)('%s: a supplier reads and downloads a shared order', async (edition, form) => {
  const { sheet, link } = await shareOrder(edition)
  await vi.waitUntil(() => form.test(link()))
  openLink(link())
  await vi.waitUntil(() => shown().includes('下载订单'))
  const { header, lines } = sheet
  for (const text of [
    header.SheetNo,
    header.BranchAddress,
    header.VendorName,
    lines[0]?.ItemName,
  ]) {
    expect(shown()).toContain(text)
  }
  // A resolved 404 takes the branch for a bad status, whose message differs from the one for an
  // exception.
  const download = vi.spyOn(platform.documents, 'open').mockResolvedValue(404)
  await tap('下载订单')
  expect(await message()).toBe('下载文件失败，请重试！')
  // The number is sent without its dashes, so the address is searched for it in that form.
  expect(download).toHaveBeenCalledWith(expect.stringContaining(header.SheetNo.replaceAll('-', '')))
})

test('a link to an order that has expired, or to a foreign back end, shows nothing', async () => {
  const { backend, link } = await shareOrder('varsen')
  await vi.waitUntil(() => link().includes('token='))
  const good = link()
  // Empties the log in place, so that an empty log further down proves that the altered link
  // caused no request.
  backend.received.length = 0

  // The host sits in JSON that was encoded for the query, so both the old and the new value must
  // be encoded to match: '/backend' is there as '%2Fbackend'. readLink then returns nothing.
  openLink(good.replace(encodeURIComponent('/backend'), encodeURIComponent('https://evil.example')))
  await vi.waitUntil(() => shown().includes('订单未能打开'))
  expect(backend.received).toEqual([])

  // Only Date is faked. The real timers must go on, since waitUntil polls with them.
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime(Date.now() + 30 * 24 * 3_600_000)
  openLink(good)
  await vi.waitUntil(() => shown().includes('订单信息已过期'))
  expect(shown()).not.toContain('下载订单')
})

// Each row holds a supplier's id and the number of messages expected: supplier 1 follows the
// account, supplier 2 doesn't.
test.each([
  [1, 1],
  [2, 0],
])('supplier %i, who follows the account or not, gets %i messages', async (supplier, messages) => {
  const { asked, sheet } = await shareOrder('varsen', supplier)
  // By the time that these have been answered, a message would have arrived.
  const question = { tenantId: 0, UserId: '' }
  await queryAuthorize(question)
  await queryAuthorize(question)
  expect(asked('SendMessage')).toHaveLength(messages)
  for (const { params } of asked('SendMessage')) {
    expect(params).toMatchObject({ SheetId: sheet.header.Id, VendorId: String(supplier) })
  }
})

test('a poster that could not be drawn is drawn again, and saved once that is allowed', async () => {
  vi.spyOn(HTMLImageElement.prototype, 'decode').mockResolvedValue()
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue('data:image/png;base64,AA')
  // Without a context drawPoster throws, which makes the first attempt fail.
  const canvas = vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(null)
  // The single rejection is used up first; later calls get the 'saved' set on the next line.
  const save = vi.spyOn(platform.album, 'save').mockRejectedValueOnce(new Error('denied'))
  save.mockResolvedValue('saved')
  await shareOrder('varsen')

  await tap('生成分享图片')
  await vi.waitUntil(() => dialogState.toast === '图片保存失败')
  // Buttons take no second tap within a moment.
  vi.setSystemTime(Date.now() + 2000)
  canvas.mockReturnValue(pen().context)
  await tap('生成分享图片')
  await vi.waitUntil(() => document.querySelector('.com-sharepic'))
  await tap('保存图片')
  expect(await message()).toBe('需要您授权保存相册')
  dialogState.modal?.answer(true)
  await vi.waitUntil(() => dialogState.toast === '分享图片已保存至相册')
  // The same picture is offered twice: once when it was denied, and again after the operator
  // agreed.
  expect(save.mock.calls).toEqual([['data:image/png;base64,AA'], ['data:image/png;base64,AA']])
})

// The number is how many posters stay open: a shared one closes, a dropped one remains for another
// try.
test.each([
  ['shared', 0],
  ['dropped', 1],
] as const)('a poster that was %s claims nothing, and asks nothing', async (outcome, left) => {
  vi.spyOn(HTMLImageElement.prototype, 'decode').mockResolvedValue()
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue('data:image/png;base64,AA')
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(pen().context)
  const save = vi.spyOn(platform.album, 'save').mockResolvedValue(outcome)
  await shareOrder('varsen')
  await tap('生成分享图片')
  await vi.waitUntil(() => document.querySelector('.com-sharepic'))
  dialogState.toast = ''
  await tap('保存图片')
  // Waits for the very promise that the screen got, then one tick for the page to update, so that
  // a late toast or dialog would be noticed.
  await save.mock.results[0]?.value
  await nextTick()
  expect([dialogState.toast, dialogState.modal]).toEqual(['', null])
  expect(document.querySelectorAll('[role=dialog]:not([inert]) .com-sharepic')).toHaveLength(left)
})

/** A canvas that only remembers its texts. Each character is as wide as the font is high. */
function pen() {
  const texts: [text: string, x: number, y: number][] = []
  const known: Record<string, unknown> = {
    fillText: (...text: (typeof texts)[0]) => texts.push(text),
    // At 28 a character, 20 characters measure 560, below the 580 of a line, so one more is added.
    // 21 measure 588, and the next character starts a new line.
    measureText: (text: string) => ({ width: 28 * text.length }),
    createLinearGradient: () => ({ addColorStop: () => undefined }),
  }
  // Names that aren't listed read as functions that do nothing, while assigned ones such as
  // fillStyle are kept on the object.
  const context = new Proxy(known, { get: (own, name: string) => own[name] ?? (() => undefined) })
  return { texts, context: context as unknown as CanvasRenderingContext2D }
}

test('a long address takes two lines of the poster, and what follows moves down', () => {
  const { texts, context } = pen()
  const canvas = document.createElement('canvas')
  vi.spyOn(canvas, 'getContext').mockReturnValue(context)
  const order = {
    tenantName: '您好',
    orderCode: '单号',
    operDate: '日期',
    phoneNum: '电话',
    imgUrl: '',
  }
  // The canvas also serves as the QR code, since drawImage does nothing here.
  drawPoster(canvas, { ...order, address: '址'.repeat(50) }, canvas)
  // Texts at x 80 are the left-aligned ones; the centred headings lie at 375. The 50 characters
  // make lines of 21, 21 and 8, so the third is dropped and the second gets the dots. The address
  // ends at 360, which puts the phone number at 400 instead of 360.
  expect(texts.filter(([, x]) => x === 80)).toEqual([
    ['您好', 80, 200],
    ['单号', 80, 240],
    ['日期', 80, 280],
    ['址'.repeat(21), 80, 320],
    [`${'址'.repeat(21)}...`, 80, 360],
    ['电话', 80, 400],
  ])
})
