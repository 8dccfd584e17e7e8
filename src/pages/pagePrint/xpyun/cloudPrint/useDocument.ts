import { shallowRef } from 'vue'
import { onlyOnceRun } from '@/common/adapter'
import { eventOn } from '@/common/broadcast'
import { toNothing } from '@/common/failures'
import type { Choice } from '@/common/pickers'
import { succeeded } from '@/common/succeeded'
import { toWebView } from '@/common/ways'
import { showMessage } from '@/common/wxp'
import { useLoaded } from '@/kit/useLoaded'
import { cloudPrintUrl, queryPrintTemplate, type Maker } from '@/services/cloudPrint'

export type PrintedDocument = {
  sheetId: number | string
  /** The code of its kind. */
  sheetNo: string
  /** The back end's name for its kind. */
  printFormatType: string
}

/** Prints a document in a format that the tenant has designed, where the back end does so. */
export function useDocument({ Name, print }: Maker, document: Partial<PrintedDocument>) {
  const { sheetId, sheetNo, printFormatType } = document
  const isGiven = Boolean(print && sheetId)
  const format = shallowRef<Choice>()
  let serial = ''

  const { loaded, state, load } = useLoaded(async () => {
    const reply = isGiven ? await queryPrintTemplate({ Type: printFormatType }) : undefined
    if (reply?.Code !== 0) return undefined
    return reply.Data.map(({ Id, Name: name }) => ({
      Id,
      Name: name || '自定义打印格式名称',
    }))
  })

  const order = (HtmlContent: string) => ({
    SheetNo: sheetNo,
    SheetMasterId: sheetId,
    TemplateId: format.value?.Id ?? '',
    DsNumber: serial,
    HtmlContent,
  })

  /** Opens the page that draws the document. It hands over what it has drawn. */
  async function draw(printerSerial: string) {
    serial = printerSerial
    const reply = await cloudPrintUrl(order('')).catch(toNothing)
    if (succeeded(reply, '打印失败')) toWebView({ url: reply.Data, title: `${Name}云打印` })
  }

  async function printDrawn(html: string) {
    const reply = await print?.(order(html)).catch(toNothing)
    if (succeeded(reply, '打印失败')) await showMessage('打印成功')
  }
  eventOn<string>('getDsCloudPrintHtmlContent', (html) =>
    onlyOnceRun('printDrawn', () => printDrawn(html)),
  )

  return { isGiven, format, formats: loaded, state, load, draw }
}
