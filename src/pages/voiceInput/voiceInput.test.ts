/*
 * Runs the voice and photo screen from recognition to the document that gets the goods. `begin`
 * logs in, replaces uploads, pictures and recorder, and opens the screen above the form of a new
 * document. `photograph` and `speak` then bring in goods through the screen's own buttons, and the
 * tests check what is shown, what the operator was asked and what the next screen or event
 * receives. What is photographed or said lies in variables of the module, which the replaced
 * services read when they are called.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { eventOn } from '@/common/broadcast'
import { session } from '@/common/session'
import { open, relaunch, topScreen, type Options } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { element, enter, isOn, runScreens, sentTo, shown, shows } from '@/kit/testing'
import { operatorBack } from '@/platform/screens/stack'
import { platform, usePlatform } from '@/platform/platform'
import type { CountHeader } from '@/services/inventoryBatch'
import type { DocumentOptions } from './useHandOver'
import VoiceInput from './voiceInput.vue'

const CART = 'pages/pagePOSheet/buyOrderCommit/buyOrderCommit'
const FORM = 'pages/pagePOSheet/buyOrderAdd/buyOrderAdd'
const EDITOR = 'pages/pageGoods/goodsFilesNew/goodsFilesNew'
/**
 * These three have no component: the tests need just their routes and the options they are opened
 * with.
 */
const { told, modal } = runScreens({
  'pages/voiceInput/voiceInput': VoiceInput,
  [CART]: undefined,
  [FORM]: undefined,
  [EDITOR]: undefined,
})
const header = { BranchId: 1, VendorId: 2, Memo: '急' }

/** What the recognition service reads in a photo of this name. */
const photos: Record<string, object> = {
  water: { itemname: '矿泉水', itemno: '6901000001001', qty: 24, unit: '瓶', price: 1.5 },
  unknown: { itemname: '米花糖', itemno: '6970', qty: 1 },
  smudged: { itemname: '香蕉', itemno: '20246', qty: 5, unit: '斤', price: '4.5O' },
  cake: { itemname: '芝麻糕', itemno: '6971', qty: 1, price: 9.5, saleprice: '12.8O' },
  unclear: { itemname: '香蕉', itemno: '20246', qty: '模糊' },
}
let chosen: string[] = []
/**
 * Uploads that go on to the backend wait for this. It is read when an upload starts, so
 * `holdUploads` has to come before the speech it shall delay.
 */
let held = Promise.resolve()
let said = ''

async function begin(
  options: Partial<DocumentOptions> & Options = {},
  edition?: 'varsen',
  operator?: string,
) {
  // The login comes first: the replacement below passes on to the `http` that is in place after
  // it.
  const backend = await loggedInBackend(edition, operator)
  const { http } = platform
  usePlatform({
    http: {
      ...http,
      upload(message) {
        const read = photos[message.filePath]
        // Recordings, and photos without an entry above, go to the backend. That is how 'blurred'
        // comes to be unreadable.
        if (!read) {
          const answer = held.then(() => http.upload(message).answer)
          return { answer, abort: () => undefined }
        }
        const body = JSON.stringify({ Code: 0, Data: { itemlist: [read] } })
        return { answer: Promise.resolve({ status: 200, body }), abort: () => undefined }
      },
    },
    pictures: {
      ...platform.pictures,
      // The name serves as mark, so choosing a name twice is a repeat.
      choose: async () => chosen.map((path) => ({ path, type: 'image/jpeg', mark: path })),
      compress: async (path) => path,
    },
    recorder: {
      // The file is there at once, so a recording ends without the button being let go.
      record: () => ({
        file: Promise.resolve(`sound\nsaid:${said}`),
        stop: () => undefined,
        cancel: () => undefined,
      }),
    },
  })
  // Operator 1003 stands for those who may not see purchase prices.
  session.hasInPriceGrant = operator !== '1003'
  // The form lies below the screen under test. An open cart is only updated if there is a screen
  // below, and closing leads back here.
  relaunch(FORM)
  await isOn(FORM)
  const route = `/${CART}`
  open('pages/voiceInput/voiceInput', {
    inputType: 'photo',
    from: 'add',
    route,
    header,
    ...options,
  })
  await shown('您好,我是VelmoAI管家!')
  return backend
}

/** Nothing is answered until the returned function is called. */
function holdUploads() {
  let answer: () => void = () => undefined
  held = new Promise((resolve) => (answer = resolve))
  return () => answer()
}

/**
 * The action sheet is answered with its first entry. Sending has to wait until a photo is in the
 * strip.
 */
async function photograph(...names: string[]) {
  chosen = names
  const sheet = vi.spyOn(platform.dialogs, 'actionSheet').mockResolvedValue(0)
  await tap('拍照')
  await element('.photo-strip li')
  sheet.mockRestore()
  await tap('[aria-label=发送]')
}

async function speak(text: string) {
  said = text
  if (document.querySelector('[aria-label=语音录入]')) await tap('[aria-label=语音录入]')
  const button = document.querySelector('.talk button')
  // The browser refuses to capture a pointer that doesn't exist, as with this made-up event, so
  // the call is replaced.
  Object.assign(button ?? {}, { setPointerCapture: () => undefined })
  button?.dispatchEvent(new PointerEvent('pointerdown', { isPrimary: true }))
}

const handed = () => topScreen()?.options as Options & { lines: object[]; header: object }

// Questions are answered with yes, unless a test says otherwise.
beforeEach(() => void modal.mockResolvedValue(true))

test('spoken and photographed goods make one document, and what is void stays out', async () => {
  await begin()
  await photograph('water', 'unknown')
  await shown('米花糖')
  await speak('香蕉5斤')
  await shown('香蕉')
  await tap('作废')
  // Three goods were recognised; the voided result takes one of them out of the count.
  expect(shows('共2项')).toBe(true)
  await tap('恢复')
  await tap('完成本次识别')
  await isOn(CART)
  expect(told()).toEqual(['有未建档商品，提交后将过滤新品，是否继续提交？'])
  expect(handed().header).toEqual(header)
  // The goods that aren't on file are gone. Five 斤 become 2.5, as a 斤 is half a kilogram.
  expect(handed().lines).toMatchObject([
    { ItemName: '清源天然矿泉水原味350ml', Qty: 24, Price: 1.5 },
    { ItemName: '香蕉', Qty: 2.5 },
  ])
})

test('nobody leaves or goes on while goods are still being read', async () => {
  await begin()
  const answer = holdUploads()
  await speak('香蕉5斤')
  await shown('思考中')
  operatorBack()
  await shown('已识别的商品和未发送的图片将丢失')
  await tap('留下')
  answer()
  await shown('香蕉')
  const answerAgain = holdUploads()
  await speak('菠菜3斤')
  await shown('思考中')
  // Tapped while speech is being read, this must not leave the screen; otherwise 菠菜 would not show
  // up below.
  await tap('完成本次识别')
  answerAgain()
  await shown('菠菜')
})

test('photos that cannot be read stay, with the reason, until they are sent again', async () => {
  await begin()
  await photograph('water', 'blurred')
  await shown('清源天然矿泉水')
  expect(textsOf('.photo-strip li')).toEqual(['未能识别图片内容，请重新拍照'])
  // Gives the waiting photo something to be read by, so sending it again succeeds.
  photos.blurred = photos.unknown ?? {}
  await tap('[aria-label=发送]')
  await shown('米花糖')
  expect(textsOf('.photo-strip li')).toEqual([])
  // The table is shared, and later tests must find it as it was.
  delete photos.blurred
})

test('a photo that is chosen once more is read again only if the operator wants that', async () => {
  await begin()
  await photograph('water')
  await shown('共1项24件商品')
  // The repeat is declined, so of the two photos just the new one is read.
  modal.mockResolvedValueOnce(false)
  await photograph('water', 'unclear')
  await shown('香蕉')
  expect(told()).toEqual(['有1张图片已添加过，是否重复添加？'])
  // The unreadable quantity adds an item but no pieces: 24 remain 24.
  expect(shows('共2项24件商品')).toBe(true)
})

test('a quantity that nobody could read has to be filled in', async () => {
  const backend = await begin()
  await photograph('unclear')
  await shown('香蕉')
  await tap('完成本次识别')
  await vi.waitUntil(() => told().length > 0)
  expect(modal.mock.lastCall?.[0].content).toBe('请先填写商品“香蕉”的数量')
  // The screen takes no taps while a message is open.
  await vi.waitUntil(async () => {
    await tap('[aria-label=修改香蕉]')
    return document.querySelector('input')
  })
  // Another name is another goods.
  await enter('品名', '菠菜')
  await enter('数量', '3')
  // A look-up that fails doesn't say that there are no such goods.
  backend.trouble = { path: 'batchqueryitemidv2', status: 404 }
  // Counted before the tap, so that the wait below ends with the failed look-up and the trouble
  // isn't cleared too early.
  const asked = backend.received.length
  await tap('确定')
  await vi.waitUntil(() => backend.received.length > asked)
  backend.trouble = {}
  // Tapped again until the look-up has brought the code of 菠菜. `void` makes each round without it
  // count as not done.
  await vi.waitUntil(async () => shows('20250') || void (await tap('确定')))
  // The button takes a tap every one and a half seconds.
  await vi.waitUntil(async () => handed().lines ?? void (await tap('完成本次识别')))
  // The code is that of the new name; nothing of 香蕉, 20246, is left.
  expect(handed().lines).toMatchObject([{ ItemCode: '20250', ItemName: '菠菜', Qty: 3 }])
})

test('a price that nobody could read is marked, and asked for; speech has none', async () => {
  await begin()
  await speak('香蕉5斤')
  await shown('香蕉')
  expect(document.querySelector('[aria-label=需要核对]')).toBeNull()
  await tap('[aria-label=拍照录入]')
  // Its price, '4.5O', ends in a letter and so is no number.
  await photograph('smudged')
  await element('[aria-label=需要核对]')
  await tap('[aria-label=需要核对]')
  await shown('单价未能识别，请填写')
  await tap('完成本次识别')
  await isOn(CART)
  // The question is answered with yes, so the goods go on to the cart in spite of the doubt.
  expect(told()).toEqual(['商品“香蕉”的单价未能识别，按档案进价录入？'])
})

test('new goods whose sale price is smudged are filed by hand', async () => {
  const photoParams = { MeasureFlag: 'P', CategoryId: 2, CategoryName: '饮料' }
  const backend = await begin({ from: 'goodsEdit', photoParams })
  // Set after `begin`, as the login there comes first.
  session.goodAddUse = true
  await photograph('cake')
  await shown('售价未能识别，请填写')
  await tap('确认录入')
  await vi.waitUntil(() => told().length > 0)
  expect(modal.mock.lastCall?.[0].content).toBe('商品“芝麻糕”的售价未能识别，请填写')
  // The message may still be open and swallow a tap, so it is repeated until the editor is on top.
  await vi.waitUntil(async () => {
    await tap('售价未能识别，请填写')
    return topScreen()?.route === EDITOR
  })
  // The editor gets what was read together with what the list has in common, here the category.
  expect(topScreen()?.options.item).toMatchObject({
    ItemCode: '6971',
    PurcPrice: 9.5,
    CategoryId: 2,
  })
  // The doubtful price stopped the filing before anything was sent.
  expect(sentTo(backend, 'batchcreate')).toEqual([])
})

test('an open cart gets the goods, and no prices from who may not see them', async () => {
  const { received } = await begin({ from: 'update' }, 'varsen', '1003')
  const merged = vi.fn()
  // The form has no component here, so this listener takes the place of the open cart.
  const stop = eventOn('updateAIGoods', merged)
  await photograph('water')
  await shown('清源天然矿泉水')
  expect(shows('单价')).toBe(false)
  await tap('完成本次识别')
  await isOn(FORM)
  stop()
  expect(merged.mock.lastCall?.[0]).toMatchObject([{ Qty: 24 }])
  const sent = received.find(({ path }) => path.endsWith('generasheetdetail'))?.params
  // The photo says 1.5, but the backend is sent 0: the price was withheld before the request, not
  // just hidden on the screen.
  expect(sent?.Items).toMatchObject([{ Qty: 24, Price: 0 }])
})

test('an open count sheet gets only goods that its batch covers', async () => {
  // The batch covers a code that no goods here has, so the water is filtered out.
  const batch = { Id: 1, SheetNo: '', CheckRange: 1, CheckDetail: '[{"Code":"-"}]' }
  await begin({
    from: 'update',
    route: '/pages/pagetnInventory/inventoryListCommit/inventoryListCommit',
    header: { ...header, batch } as CountHeader,
  })
  const merged = vi.fn()
  const stop = eventOn('updateAIGoods', merged)
  await photograph('water')
  await shown('清源天然矿泉水')
  await tap('完成本次识别')
  await isOn(FORM)
  stop()
  // The event comes even when nothing is left, with an empty list.
  expect(merged).toHaveBeenCalledWith([])
})

test('"back" asks before anything recognised is lost', async () => {
  await begin()
  await photograph('water')
  await shown('清源天然矿泉水')
  operatorBack()
  await shown('已识别的商品和未发送的图片将丢失')
  // Staying must keep the goods as they were.
  await tap('留下')
  expect(shows('清源天然矿泉水')).toBe(true)
})
