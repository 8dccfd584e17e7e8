import { expect, test } from 'vitest'
import { loggedInBackend } from '../../backend/testing'
import { logLines } from '@/common/log'
import { platform, usePlatform } from '@/platform/platform'
import type { HttpUpload } from '@/platform/services'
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

/** A back end that also takes uploads. Only their fields reach it. */
async function connect() {
  const backend = await loggedInBackend()
  const uploads: HttpUpload[] = []
  async function deliver({ url, headers, fields }: HttpUpload) {
    const body = new FormData()
    for (const [name, value] of Object.entries(fields)) body.append(name, value)
    const address = new URL(url, 'http://localhost')
    const response = await backend(new Request(address, { method: 'POST', headers, body }))
    return { status: response.status, body: await response.text() }
  }
  const upload = (message: HttpUpload) => {
    uploads.push(message)
    return { answer: deliver(message), abort: () => undefined }
  }
  usePlatform({ http: { ...platform.http, upload } })
  return { backend, uploads }
}

const appName = 'Velmo管家'
const recognised = '"itemno":"6901000007003"'

test.each([
  ['a table', OCRGetPhotoContent, {}, '"words":"货号"'],
  ['a photo', AISheetrecogn, { appName, type: '' }, recognised],
  ['a recording', AISpeechRecognition, { appName }, recognised],
  ['a command', getRouterByVoiceFile, { appName }, '"routeType":17'],
])('%s is recognised', async (_, recognise, ownFields, text) => {
  const { uploads } = await connect()
  const reply = await recognise('blob:1')
  const { request, ...fields } = uploads[0]?.fields ?? {}
  expect(fields).toEqual(ownFields)
  expect(JSON.parse(request ?? '')).toMatchObject({ Shopid: 80001, OperatorId: 8000101 })
  expect(reply?.statusCode).toBe(200)
  expect(reply?.data).toContain(text)
  expect(logLines.map((line) => line.text).join()).not.toContain(text)
})

test('whatever the server says of a file is handed back', async () => {
  const { backend } = await connect()
  backend.trouble = { status: 502 }
  expect(await AISpeechRecognition('blob:1')).toEqual({ statusCode: 502, data: '' })
})

test('a spoken text names the function', async () => {
  const { backend } = await connect()
  expect((await getRouterByVoice({ SpeechText: '我要收货' }))?.Data.routeType).toBe(17)
  expect(backend.received.at(-1)?.params).toMatchObject({ AppName: appName })
})

test('recognised goods are looked up, and become receiving lines', async () => {
  await connect()
  const Codes = ['香蕉', '20246', '没有的商品']
  const byCode = await judgeIsNewItem({ Codes })
  expect(byCode?.Data.map(({ Id }) => Id)).toEqual([undefined, 246, undefined])
  const byName = await judgeIsNewItem2({ Codes, Mode: 1 })
  expect(byName?.Data.map(({ Id }) => Id)).toEqual([246, 246, undefined])
  const Items = [{ Id: 246, Code: '20246', Qty: 3, Price: 8 }]
  expect((await PIOCRImportItem({ VendorId: 1, Items }))?.Data).toMatchObject([
    { ItemCode: '20246', ItemName: '香蕉', Qty: 3, Price: 8 },
  ])
})
