import { ref, watch } from 'vue'
import { isUnheard, mayRepeat } from '@/bll/addOnce'
import { isCovered } from '@/bll/inventoryRange'
import type { Cart, DocumentLine } from '@/bll/product'
import { expectScans, holdScans, unbooked } from '@/bll/useScan'
import { addPoint } from '@/bll/usagePoint'
import { toNothing } from '@/common/failures'
import { quietly } from '@/common/http'
import { tellUnknownResult } from '@/common/unknownResult'
import {
  closeScreen,
  onReady,
  redirect,
  showMessage,
  showModal,
  useOptions,
  useScreen,
} from '@/common/wxp'
import { allGoods } from '@/kit/goods/useFoundGoods'
import { tellBundles } from '@/kit/count/record'
import type { CartFamily, CartOptions } from '@/kit/sheet/family'
import { useOpenedSheet, type CartState, type OpenedSheet } from '@/kit/sheet/cart/useOpenedSheet'
import type { SheetCart } from '@/kit/sheet/cart/useSheetCart'
import type { SheetSaver } from '@/kit/sheet/cart/useSheetSaving'
import { usePageCache } from '@/pagebm/pageCache'
import { saveSheetSubmit, type CountHeader } from '@/services/inventoryBatch'
import { quickCount } from '../../pageQuiklyInventory/quickCount'
import { batchName, countSheet, draftId } from '../countSheet'

/**
 * The cart of a batch: it refuses goods that the batch doesn't cover, goes on in a new sheet when
 * one is full, and keeps what hasn't been saved on the phone.
 */
export function useCountCart() {
  const screen = useScreen()
  const { sheetId, header, inputType } = useOptions<CartOptions<CountHeader>>()
  const { routes, lines, saving } = countSheet
  let cart: SheetCart | undefined
  let saver: SheetSaver | undefined
  let begun: OpenedSheet<CountHeader> | undefined

  const cache = usePageCache<typeof begun>({
    businessType: 'varsen_inventory',
    cacheId: draftId(sheetId, header),
    read: () =>
      begun && {
        ...begun,
        lines: cart?.cart.carts ?? begun.lines,
        entered: undefined,
        known: saver?.states() as CartState<CountHeader>[] | undefined,
      },
    write(draft) {
      const known = draft?.known?.[0]?.lines ?? [...(draft?.stored ?? [])]
      begun = draft && { ...draft, lines: known, entered: draft.lines }
    },
    isEmpty: (draft) => !draft?.lines.length,
  })
  const draft = begun
  const { sheet, hasFailed, retry } = useOpenedSheet(countSheet, draft)
  const isOffering = ref(!begun)
  expectScans(() => isOffering.value)
  /** From the question whether to go on in another sheet until that shows. */
  const isMovingOn = ref(false)
  holdScans(isMovingOn)
  /** The goods that found no room meanwhile. */
  const left = new Set<string>()
  const isUnsure = (draft?.known?.length ?? 0) > 1
  if (!begun) void offerDraft()
  else if (isUnsure) onReady(() => void tellUnknownResult())
  /** The sheet may have been added before the phone ended the app. */
  let mayBeThere = isUnsure && !draft?.header.Id && !isUnheard(screen)

  /** After a restart, and by ways that haven't asked, counting would overwrite the draft. */
  async function offerDraft() {
    const isWanted = await cache.offer(header && batchName(header))
    if (isWanted) redirect(routes.cart, { sheetId, header, flag: 'pageCache' }, screen)
    else if (isWanted === false) isOffering.value = false
    else closeScreen(screen)
  }

  /** What is stored needs no draft any more, even while the operator still reads a message. */
  async function send(record: object) {
    if (mayBeThere && !(await mayRepeat())) return undefined
    mayBeThere = false
    const reply = await saveSheetSubmit(record)
    if (reply?.Code === 0 && reply.Data.SheetId) {
      cache.clearPageCache()
      cache.closeCache()
    }
    return reply
  }
  const save = (record: object) => tellBundles(send(record))

  function admits(line: DocumentLine, carts: Cart): boolean {
    const isInRange = isCovered(line, sheet.value?.header.batch)
    const isFull = carts.jugeMoreThanLimitBeforeAddCarts(line)
    if (!isInRange) void showMessage('该商品不在盘点范围内')
    else if (isFull) void offerAnother(line)
    return isInRange && !isFull
  }

  async function offerAnother({ ItemName }: DocumentLine) {
    left.add(ItemName)
    if (isMovingOn.value) return
    isMovingOn.value = true
    const isWanted = await showModal({
      title: '商品品类太多',
      content: '请保存单据后另建新单进行盘点',
      confirmText: '保存',
    })
    if (isWanted) await saver?.save(goOn)
    isMovingOn.value = false
    left.clear()
  }

  /** In another sheet like this one. What found no room here has to be scanned again there. */
  async function goOn() {
    if (!sheet.value) return
    const { BranchId, WarehouseId, Memo, batch } = sheet.value.header
    let codes: string[]
    do {
      codes = unbooked(screen)
      const names = new Set([...left, ...(await Promise.all(codes.map(nameOf)))])
      await showMessage(
        `已保存成功，请继续盘点！\n以下商品未录入，请重新扫描：${[...names].join('、')}`,
      )
      // While the operator reads, others go on scanning.
    } while (unbooked(screen).length > codes.length)
    const { cart: next } = (batch ? countSheet : quickCount).routes
    // What was recognised is on the sheet that was saved.
    const way = inputType === 'scan' ? 'scan' : 'manual'
    redirect(next, { header: { BranchId, WarehouseId, Memo, batch }, inputType: way }, screen)
  }

  async function nameOf(code: string) {
    const query = { ...allGoods(), Query: code, isPrecise: true, PageIndex: 0, PageSize: 1 }
    const find = async () => sheet.value && lines.search.find(query, sheet.value.header)
    const reply = await quietly(find).catch(toNothing)
    return reply?.rows?.[0]?.ItemName ?? code
  }

  const family: CartFamily<CountHeader> = {
    ...countSheet,
    lines: { ...lines, admits },
    saving: { ...saving, add: save, edit: save },
  }
  addPoint('Varsen盘点-添加商品')

  return {
    family,
    sheet,
    isOffering,
    hasFailed,
    retry,
    begin(entry: SheetCart, itsSaver: SheetSaver) {
      cart = entry
      saver = itsSaver
      begun = sheet.value
      // The phone may end the app before an answer comes.
      watch(itsSaver.states, cache.keepNow, { flush: 'sync' })
      if (!begun?.header.Id) return
      // A stored sheet is worth a draft only once it has changed.
      cache.updatePageOldValue()
      // Others may have counted since the draft was left.
      if (draft) void itsSaver.catchUp()
    },
  }
}
