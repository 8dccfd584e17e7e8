/*
 * Loads, adds, ticks and removes the printers of one maker. A maker without print has a service of
 * its own, which must accept a change before the back end is asked to save it; for the others that
 * step is skipped. The screen's list and ticks change only after the back end has agreed. If it
 * fails after the service has accepted, the operator can simply try again, because the service's
 * "known" and "unknown" answers count as success.
 */
import { ref } from 'vue'
import { onlyApply } from '@/common/adapter'
import type { PrinterChoice } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { showMessage, showModal } from '@/common/wxp'
import { useLoaded } from '@/kit/useLoaded'
import { getCloudPrintDevice, setCloudPrintDevice } from '@/pagejs/printFormat'
import { getPrinterSetting, savePrinterSetting, type Maker } from '@/services/cloudPrint'
import { xpYunAddPrinters, xpYunDelPrinters } from '@/services/cloudPrinterService'

/** What the maker's service answers of a printer. */
const UNKNOWN = 1001
/**
 * Answered when a printer to be added is there already.
 */
const KNOWN = 1011
const refusals: Record<number, string> = {
  1009: '设备编号和名称不能为空',
  1010: '设备编号(SN)无效',
}

export interface NewPrinter {
  name: string
  sn: string
  checkcode?: string
}

/**
 * Turns a failed request into undefined, which ends add and removeNow early instead of throwing.
 */
const nothing = () => undefined

/** The tenant's printers of one maker: which there are, and which of them are ticked. */
export function usePrinters({ Type, Code, print }: Maker) {
  const { loaded, state, load } = useLoaded(async () => {
    const reply = await getPrinterSetting({ Type })
    if (!succeeded(reply, '获取打印机失败')) return undefined
    return reply.Data.map(({ Id, PrinterName, PrinterSn }): PrinterChoice => ({
      Id,
      name: PrinterName,
      sn: PrinterSn,
    }))
  })
  // Begins with the saved selection. Ticking changes only this list; saving it is left to the
  // caller.
  const ticked = ref(getCloudPrintDevice(Code).map(({ Id }) => Id))

  const isTicked = ({ Id }: PrinterChoice) => ticked.value.includes(Id)

  /** Only the maker with a service of its own prints on several. */
  function tick(printer: PrinterChoice) {
    // With a print function the tapped printer replaces any other, and a second tap leaves it
    // ticked. Without one a tap toggles: from [1, 2], tapping 2 gives [1] and tapping 3 gives [1,
    // 2, 3].
    const others = print ? [] : ticked.value.filter((Id) => Id !== printer.Id)
    ticked.value = !print && isTicked(printer) ? others : [...others, printer.Id]
  }

  /** Tells whether it has been added. */
  async function add({ name, sn, checkcode }: NewPrinter): Promise<boolean> {
    const known = loaded.value?.find((printer) => printer.sn === sn)
    if (known) await showMessage(`打印机【${known.name}】已在列表中`)
    // The service comes before the back end, so a printer that it refuses is never saved.
    if (known || !(print || (await register({ name, sn }).catch(nothing)))) return false
    const Printer = { name, sn, type: Type, checkcode }
    const reply = await savePrinterSetting({ Printer }).catch(nothing)
    if (!succeeded(reply, '添加打印机失败,请重试')) return false
    loaded.value = [...(loaded.value ?? []), { Id: reply.Data, name, sn }]
    return true
  }

  async function remove(printer: PrinterChoice) {
    if (await showModal({ content: '是否删除此打印机' })) await onlyApply(() => removeNow(printer))
  }

  async function removeNow({ Id, sn }: PrinterChoice) {
    if (!print && !(await unregister(sn).catch(nothing))) return
    const reply = await savePrinterSetting({ DeletePrinterIds: [Id] }).catch(nothing)
    if (!succeeded(reply, '删除打印机失败,请重试')) return
    // The default covers a list that has not been loaded.
    const others = (printers: PrinterChoice[] = []) => printers.filter((one) => one.Id !== Id)
    loaded.value = others(loaded.value)
    ticked.value = ticked.value.filter((one) => one !== Id)
    // The saved selection has to lose it too, or its Id would be ticked again the next time this
    // is set up.
    setCloudPrintDevice(others(getCloudPrintDevice(Code)), Code)
    await showMessage('删除成功')
  }

  return { printers: loaded, state, load, isTicked, tick, add, remove }
}

async function register(printer: { name: string; sn: string }): Promise<boolean> {
  const { code, data, message } = await xpYunAddPrinters({ items: [printer] })
  // The code follows the last colon: "XP58:1010" gives 1010. Without a failure this is NaN, which
  // matches no code, so the service's own message or the general one is shown.
  const refusal = Number(data?.failMsg?.[0]?.split(':').at(-1))
  if (code === 0 && (data?.success?.length || refusal === KNOWN)) return true
  await showMessage(refusals[refusal] ?? (message || '添加打印机失败'))
  return false
}

async function unregister(sn: string): Promise<boolean> {
  const { code, message } = await xpYunDelPrinters({ snlist: [sn] })
  // An earlier attempt may have come this far.
  if (code === 0 || code === UNKNOWN) return true
  await showMessage(message || '删除打印机失败')
  return false
}
