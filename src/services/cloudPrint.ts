import { call, ofTenant } from '@/bll/call'
import { isRt, isVarsen } from '@/common/edition'
import { CloudPrint, PrintPaper } from '@/common/enums'

interface StoredPrinter {
  Id: number
  PrinterName: string
  PrinterSn: string
}

/** The tenant's printers of one maker, if there are any. */
export const getPrinterSetting = call<{ Type: number }, StoredPrinter[]>({
  name: '获取云打印机列表',
  key: 'GetPrinterSetting',
  older: 'qvtool/ClientQVTool/GetPrinterSetting',
  has: { Data: [] },
})

/** Adds a printer, and answers its id, or deletes some. */
export const savePrinterSetting = call<
  | { Printer: { name: string; sn: string; type: number; checkcode?: string } }
  | { DeletePrinterIds: (number | string)[] },
  number
>({
  name: '保存云打印机列表',
  key: 'SavePrinterSetting',
  older: 'qvtool/ClientQVTool/SavePrinterSetting',
  writes: true,
})

/** The formats that the tenant has designed for a kind of document. */
export const queryPrintTemplate = call<
  { Type: string | undefined },
  { Id: number; Name: string }[]
>({
  name: '查询打印模板自定义格式列表',
  key: 'queryPrintTemplate',
  older: 'qvtool/clientqvtool/PrintTemplate',
  has: { Data: [] },
})

interface DocumentPrint {
  /** The kind of document, and its id. */
  SheetNo: string | undefined
  SheetMasterId: number | string | undefined
  TemplateId: number | string
  /** The printer's serial. */
  DsNumber: string
  /** What the page for printing has drawn. */
  HtmlContent: string
}

/** The address of a page that draws a document in the chosen format. */
export const cloudPrintUrl = call<DocumentPrint, string>({
  name: '获取云打印Url',
  key: 'cloudPrintUrl',
  older: 'qvtool/clientqvtooldascomcloudprint/PrintUrl',
  ask: ofTenant,
})

export const dsPrintOrder = call<DocumentPrint>({
  name: '得实打印单据',
  key: 'dsPrintOrder',
  older: 'qvtool/clientqvtool/Printer',
  showLoadingTitle: '打印中，请稍等...',
  timeout: 50_000,
  writes: true,
  ask: ofTenant,
})

export const ymPrintOrder = call<DocumentPrint>({
  name: '映美打印单据',
  key: 'ymPrintOrder',
  older: 'qvtool/ClientQVToolIJolimarkCloudPrint/print',
  showLoadingTitle: '打印中，请稍等...',
  writes: true,
  ask: ofTenant,
})

const { printType } = PrintPaper

export interface Maker {
  Name: string
  Code: (typeof CloudPrint)[keyof typeof CloudPrint]['Code']
  Type: number
  printType: number
  isOffered: () => boolean
  /**
   * Prints a document in a format of the tenant's, on one printer. The maker without it has a service
   * of its own, where printers are registered too: any number of them print our tickets.
   */
  print?: typeof dsPrintOrder
  /** Printers are added with a check code. */
  hasCheckCode?: boolean
}

/** The makers of cloud printers. */
export const makers: Maker[] = [
  { ...CloudPrint.XY, printType: printType.cloudType, isOffered: () => !isRt() },
  {
    ...CloudPrint.DS,
    printType: printType.cloudDSType,
    isOffered: isVarsen,
    print: dsPrintOrder,
  },
  {
    ...CloudPrint.YM,
    printType: printType.cloudYMType,
    isOffered: isVarsen,
    print: ymPrintOrder,
    hasCheckCode: true,
  },
]
