import { call } from '@/bll/call'
import { createParams } from '@/bll/parameter'
import { uploadFile, type UploadReply } from '@/bll/upload'
import { appName, settings } from '@/common/config'
import { log } from '@/common/log'
import { importCall } from './sheetCalls'

/** Sends a photo or a recording, and hands back what the server said, as it said it. */
async function recognise(
  row: { name: string; key: string; url: string },
  filePath: string,
  fields?: Record<string, string>,
): Promise<UploadReply | undefined> {
  const params = await createParams()
  if (!params) return undefined
  const request = JSON.stringify(params)
  const reply = await uploadFile({ ...row, isUseCommomApi: true }, filePath, { request, ...fields })
  if (settings.printHttpLog) log.info(row.name, reply.data)
  return reply
}

/** Photographed tables. */
export const OCRGetPhotoContent = (filePath: string) =>
  recognise(
    { name: 'OCR获取图片信息', key: 'OCRGetPhotoContent', url: 'api/v1/OCR/generaltable' },
    filePath,
  )

/** Photographed documents and goods; `type` is "拍照建档" when they are to become goods. */
export const AISheetrecogn = (filePath: string, type: '拍照建档' | '' = '') =>
  recognise({ name: '拍照识别', key: 'AISheetrecogn', url: 'api/v1/ai/recogn' }, filePath, {
    appName,
    type,
  })

export const AISpeechRecognition = (filePath: string) =>
  recognise(
    { name: '语音识别', key: 'AISpeechRecognition', url: 'api/v1/ai/speechrecognition' },
    filePath,
    { appName },
  )

/** Names the function that a recording asks for. */
export const getRouterByVoiceFile = (filePath: string) =>
  recognise(
    {
      name: '语音跳转路由传文件',
      key: 'getRouterByVoiceFile',
      url: 'api/v1/ai/speechrecognitionfunc',
    },
    filePath,
    { appName },
  )

/** Names the function that a spoken text asks for. */
export const getRouterByVoice = call<{ SpeechText: string }, { routeType?: number }>({
  name: '语音跳转路由',
  key: 'getRouterByVoice',
  newer: 'api/v1/ai/SpeechRecognitionFuncText',
  showLoading: false,
  ask: (params) => ({ ...params, AppName: appName }),
})

interface GoodsCheck {
  Codes: string[]
  /** 1 when the codes may be names. */
  Mode?: 0 | 1
}

/** What is on file for a code. Without an `Id` there is nothing. */
export interface CheckedGoods {
  MatchCode?: string
  Id?: number
  Code: string
  Name: string
}

const goodsCheck = { name: '判断是否为新品', key: 'judgeIsNewItem', has: { Data: [] } } as const

export const judgeIsNewItem = call<GoodsCheck, CheckedGoods[]>({
  ...goodsCheck,
  newer: 'api/v1/Item/batchqueryitemid',
})

export const judgeIsNewItem2 = call<GoodsCheck, CheckedGoods[]>({
  ...goodsCheck,
  newer: 'api/v1/Item/batchqueryitemidv2',
})

/** Recognised goods that are on file. */
export interface ImportItem {
  Id: number
  Code: string
  Qty: number
  Price: number
}

export const PIOCRImportItem = importCall<{ BranchId: number; VendorId: number }>(
  ['采购收货OCR导入商品', 'PIOCRImportItem'],
  'api/v1/purchase/sheet/pi/generasheetdetail',
)
