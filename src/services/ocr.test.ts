/*
 * Runs the recognition calls against the test back end, from a file or a spoken text to the reply.
 * The uploads hand back the server's raw text, so their tests look for pieces of it, while the
 * other calls answer with parsed `Data`. Each test logs in afresh and then reads `received` to see
 * what was really sent.
 */
import { expect, test } from 'vitest'
import { loggedInBackend } from '../../backend/testing'
import { logLines } from '@/common/log'
import {
  AISheetrecogn,
  AISpeechRecognition,
  getRouterByVoice,
  getRouterByVoiceFile,
  judgeIsNewItem,
  judgeIsNewItem2,
  OCRGetPhotoContent,
  PIOCRImportItem,
} from './ocr'

const appName = 'Velmo管家'
const unreadable = '未能识别图片内容'

/**
 * Fixes the type, so that the table below can call all four functions with a path alone.
 */
const photographed = (path: string) => AISheetrecogn(path, '拍照建档')

// Each row has a label, the function, the form fields it adds by itself and a text that the reply
// must contain. All get the same sound file, so the two picture calls answer that they could not
// read it.
test.each([
  ['a table', OCRGetPhotoContent, {}, unreadable],
  ['a photo', photographed, { appName, type: '拍照建档' }, unreadable],
  ['a recording', AISpeechRecognition, { appName }, '"itemname":"打开收货"'],
  ['a command', getRouterByVoiceFile, { appName }, '"routeType":17'],
])('%s is recognised', async (_, recognise, ownFields, text) => {
  const { received } = await loggedInBackend()
  const reply = await recognise('sound\nsaid:打开收货')
  // With `request` and `file` taken out, the rest must equal the row's own fields, so a stray
  // extra field fails the test.
  const { request, file, ...fields } = received[0]?.params ?? {}
  expect(file).toBeInstanceOf(File)
  expect(fields).toEqual(ownFields)
  expect(JSON.parse(String(request))).toMatchObject({ Shopid: 80001, OperatorId: 8000101 })
  expect(reply?.statusCode).toBe(200)
  expect(reply?.data).toContain(text)
  // What was recognised must stay out of the log; `recognise` writes it there only when
  // `settings.printHttpLog` is on.
  expect(logLines.map((line) => line.text).join()).not.toContain(text)
})

test('a file is sent again once a login that has run out is renewed', async () => {
  const { world, received } = await loggedInBackend()
  // The server forgets its logins while the app still holds one, so the first upload is refused.
  // The second follows the renewal, which makes two requests to the same path.
  world.logins.clear()
  const reply = await AISpeechRecognition('sound\nsaid:香蕉5斤')
  expect(reply?.data).toContain('"qty":5')
  expect(received.filter(({ path }) => path.endsWith('speechrecognition'))).toHaveLength(2)
})

test('whatever the server says of a file is handed back', async () => {
  const backend = await loggedInBackend()
  backend.trouble = { status: 502 }
  // A failed upload still resolves to a reply with its status, not to undefined or an exception.
  expect(await AISpeechRecognition('blob:1')).toEqual({ statusCode: 502, data: '' })
})

test('a spoken text names the function', async () => {
  const backend = await loggedInBackend()
  expect((await getRouterByVoice({ SpeechText: '我要收货' }))?.Data.routeType).toBe(17)
  // The caller gave only `SpeechText`; `ask` added the app's name, here as `AppName` and not
  // `appName` as in the uploads.
  expect(backend.received.at(-1)?.params).toMatchObject({ AppName: appName })
})

test('recognised goods are looked up, and become receiving lines', async () => {
  await loggedInBackend()
  // A name, a code and something unknown. Answers keep the order and number of these, and an entry
  // without an `Id` means nothing was found. The first call matches only the code; the second,
  // with `Mode` 1, matches the name as well.
  const Codes = ['香蕉', '20246', '没有的商品']
  const byCode = await judgeIsNewItem({ Codes })
  expect(byCode?.Data.map(({ Id }) => Id)).toEqual([undefined, 246, undefined])
  const byName = await judgeIsNewItem2({ Codes, Mode: 1 })
  expect(byName?.Data.map(({ Id }) => Id)).toEqual([246, 246, undefined])
  const Items = [{ Id: 246, Code: '20246', Qty: 3, Price: 8 }]
  // The items carry no name, so `ItemName` in the line comes from the goods on file.
  expect((await PIOCRImportItem({ BranchId: 800010, VendorId: 1, Items }))?.Data).toMatchObject([
    { ItemCode: '20246', ItemName: '香蕉', Qty: 3, Price: 8 },
  ])
})
