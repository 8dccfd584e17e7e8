/*
 * Plays two printing services that both end in world.printouts. A tenant's calls manage its own
 * printer list and print documents: PrintUrl gives the address of the page that showDocument
 * draws, and printDocument takes drawn HTML for a printer in that list. The signed calls work on
 * world.cloudPrinters instead, a set of serial numbers that isn't split by tenant; a number must
 * be in it before printTicket accepts it.
 */
import { accountSignature } from '../src/bll/signature'
import { decrpyt } from '../src/common/scramble'
import settings from '../settings/local.json' with { type: 'json' }
import { perTenant } from './goods'
import { escapeHtml, printOn } from './paper'
import { ok, refuse, type Area, type Ask } from './server'

/** The makers' numbers. */
const [XY, DS, YM] = [1, 2, 3]

interface Printer {
  Id: number
  Type: number
  PrinterName: string
  PrinterSn: string
}

const printersOf = perTenant((): Printer[] =>
  [
    { Type: XY, PrinterName: '收银台 58mm', PrinterSn: 'XP58-0001' },
    { Type: XY, PrinterName: '办公室 80mm', PrinterSn: 'XP80-0002' },
    { Type: XY, PrinterName: '仓库（已关机）', PrinterSn: 'XP58-0003' },
    { Type: XY, PrinterName: '新到的打印机', PrinterSn: 'XP58-0004' },
    { Type: DS, PrinterName: '前台针式打印机', PrinterSn: 'DS-0001' },
    { Type: DS, PrinterName: '库房针式打印机（缺纸）', PrinterSn: 'DS-0002' },
    { Type: YM, PrinterName: '财务室打印机', PrinterSn: 'YM-0001' },
  ].map((printer, index) => ({ ...printer, Id: index + 1 })),
)

interface Change {
  Printer?: { name: string; sn: string; type: number; checkcode?: string }
  DeletePrinterIds?: number[]
}

/**
 * One call does one thing: when Printer is given, DeletePrinterIds is ignored.
 */
function savePrinters({ tenant, params }: Ask<Change>) {
  const printers = printersOf(tenant)
  const { Printer: added, DeletePrinterIds: gone = [] } = params
  if (added) {
    if (added.type === YM && added.checkcode !== '1234') return refuse('校验码不正确')
    // The 0 makes the first Id 1 when the list is empty. Deleting the highest frees its number:
    // after 7 is gone from 1 to 7, the next printer is 7 again.
    const Id = Math.max(0, ...printers.map((printer) => printer.Id)) + 1
    printers.push({ Id, Type: added.type, PrinterName: added.name, PrinterSn: added.sn })
    return ok(Id)
  }
  const staying = printers.filter(({ Id }) => !gone.includes(Id))
  // Refills the same array, because that is the one printersOf hands out; a new array would leave
  // the tenant's list unchanged.
  printers.splice(0, printers.length, ...staying)
  return ok()
}

/** The formats that the tenant has designed, by kind of document. Most kinds have none. */
const formats: Record<string, { Id: number; Name: string }[]> = {
  'posheet ': [
    { Id: 11, Name: '三联采购订单' },
    { Id: 12, Name: '采购订单（不含价格）' },
  ],
  wholesalesalesheet: [{ Id: 21, Name: '批发送货单' }],
  pisheet: [{ Id: 31, Name: '' }],
}

interface Order {
  SheetNo: string
  SheetMasterId: number
  TemplateId: number
  DsNumber: string
  HtmlContent: string
}

/** The page that draws a document hands over what it has drawn. */
function showDocument({ params }: Ask<Order>): Response {
  const { Name = '' } =
    Object.values(formats)
      .flat()
      .find(({ Id }) => Id === Number(params.TemplateId)) ?? {}
  const drawn = `<h1>${escapeHtml(Name)}</h1><p>单据 ${escapeHtml(params.SheetNo)} ${Number(params.SheetMasterId)}</p>`
  // The script stands outside main, so the posted HTML holds the document alone.
  const html = `<!doctype html><meta name="viewport" content="width=device-width"><main>${drawn}</main><script>
    parent.postMessage([{ DSPrint: true, data: document.querySelector('main').innerHTML }], '*')
  </script>`
  return new Response(html, { headers: { 'content-type': 'text/html; charset=utf-8' } })
}

function printDocument({ tenant, params, world }: Ask<Order>) {
  const printer = printersOf(tenant).find(({ PrinterSn }) => PrinterSn === params.DsNumber)
  if (!printer) return refuse('打印机不存在')
  if (printer.PrinterName.includes('缺纸')) return refuse('打印机缺纸')
  // Escaping keeps the HTML inside the attribute, and the browser turns it back into a page there.
  // An empty sandbox lets no script in it run.
  const html = `<iframe sandbox srcdoc="${escapeHtml(params.HtmlContent)}"></iframe>`
  world.printouts.push({ printer: printer.PrinterName, lines: [params.HtmlContent], html })
  return ok()
}

/** What the first maker's service answers. */
const reply = (code: number, data: unknown = null) => Response.json({ code, data })

const NOT_ADDED = 1001
const OFF_LINE = 1003
const INVALID = 1010
const KNOWN = 1011

/** For those who sign with the account's key. */
const signed =
  <Own>(answer: (ask: Ask<Own>) => Response) =>
  (ask: Ask<Own & { user: string; sign: string; timestamp: number }>) => {
    // The signature is computed anew from the configured user, the decrypted key and the caller's
    // timestamp; when it or the user differs, answer isn't called and the reply is -3.
    const { user, sign, timestamp } = ask.params
    const { cloudPrinterUser, cloudPrinterKey } = settings
    const expected = accountSignature(cloudPrinterUser, decrpyt(cloudPrinterKey), timestamp)
    return user === cloudPrinterUser && sign === expected ? answer(ask) : reply(-3)
  }

function printTicket({ params, world }: Ask<{ sn: string; content: string }>) {
  const { sn, content } = params
  // Being added is tested first, so XP58-0003 gives 1001 until it is added and 1003 after that.
  if (!world.cloudPrinters.has(sn)) return reply(NOT_ADDED)
  if (sn === 'XP58-0003') return reply(OFF_LINE)
  const columns = sn.startsWith('XP80') ? 48 : 32
  world.printouts.push(printOn({ name: sn, columns }, content, true))
  // Taken after the push: with four printouts before, this one is OM5.
  return reply(0, `OM${world.printouts.length}`)
}

function addPrinters({ params, world }: Ask<{ items: { sn: string }[] }>) {
  const success: string[] = []
  const failMsg: string[] = []
  for (const { sn } of params.items) {
    if (!/^XP(58|80)-\d{4}$/.test(sn)) failMsg.push(`${sn}:${INVALID}`)
    else if (world.cloudPrinters.has(sn)) failMsg.push(`${sn}:${KNOWN}`)
    else success.push(sn)
  }
  for (const sn of success) world.cloudPrinters.add(sn)
  // The code is 0 even when some failed; the caller must read failMsg, where a malformed XP58-12
  // stands as XP58-12:1010.
  return reply(0, { success, failMsg })
}

function removePrinters({ params, world }: Ask<{ snlist: string[] }>) {
  // delete tells whether the number was there, so testing and removing are one pass, which ends at
  // the first unknown number. An empty list answers 0.
  const areKnown = params.snlist.every((sn) => world.cloudPrinters.delete(sn))
  return reply(areKnown ? 0 : NOT_ADDED)
}

export const cloudPrinters: Area = {
  calls: {
    'qvtool/ClientQVTool/GetPrinterSetting': ({ tenant, params }: Ask<{ Type: number }>) =>
      ok(printersOf(tenant).filter(({ Type }) => Type === params.Type)),
    'qvtool/ClientQVTool/SavePrinterSetting': savePrinters,
    'qvtool/clientqvtool/PrintTemplate': ({ params }: Ask<{ Type: string }>) =>
      ok(formats[params.Type]),
    'qvtool/clientqvtooldascomcloudprint/PrintUrl': ({ params }: Ask<Order>) =>
      ok(`/backend/printers/document?${new URLSearchParams({ ...params } as never)}`),
    'qvtool/clientqvtool/Printer': printDocument,
    'qvtool/ClientQVToolIJolimarkCloudPrint/print': printDocument,
  },
  openCalls: {
    document: showDocument,
    'xprinter/print': signed(printTicket),
    'xprinter/addPrinters': signed(addPrinters),
    'xprinter/delPrinters': signed(removePrinters),
  },
}
