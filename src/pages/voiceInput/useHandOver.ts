/*
 * Checks recognised goods, turns them into document lines and passes these to the cart they are
 * meant for. `handOver` stops with a message at the first obstacle, has the document's own `send`
 * complete the goods, and drops lines that a count batch doesn't cover. A new cart is then opened
 * with the lines; an open one hears of them by an event.
 */
import { isCovered } from '@/bll/inventoryRange'
import type { DocumentLine } from '@/bll/product'
import { importRead } from '@/bll/recognition/importing'
import { isCounted, type RecognizedProduct } from '@/bll/recognition/products'
import { eventEmit } from '@/common/broadcast'
import { entryOf } from '@/common/entryOf'
import {
  closeScreen,
  redirect,
  screenBelow,
  showMessage,
  showModal,
  showToast,
  useScreen,
  type Options,
} from '@/common/wxp'
import type { EntryMode } from '@/kit/sheet/family'
import { documentImports } from '@/kit/recognition/documents'
import type { CountHeader } from '@/services/inventoryBatch'
import type { SheetHeader } from '@/services/sheetCalls'

export interface DocumentOptions extends Options {
  /**
   * Goes on to the new cart along with the header and the lines.
   */
  inputType: EntryMode
  /** From the form of a new document, or from its open cart. */
  from: 'add' | 'update' | 'goodsEdit'
  /** The cart that the goods are for. */
  route: string
  header: SheetHeader
}

/** The way of recognised goods into the cart of a document. */
export function useHandOver({ from, route = '', header, inputType }: Partial<DocumentOptions>) {
  const screen = useScreen()
  // The imports are keyed by routes without a leading slash: '/pages/a' is looked up as 'pages/a'.
  // If there is no entry, `handOver` ends with a message.
  const document = entryOf(documentImports, route.replace(/^\//, ''))

  function handOn(imported: DocumentLine[]) {
    const lines = inBatch(imported, header)
    if (from === 'add') redirect(route, { header, inputType, lines }, screen)
    else {
      // The cart is open below this screen, so it gets the lines by event, and the screen closes
      // afterwards.
      eventEmit('updateAIGoods', lines)
      closeScreen(screen)
    }
  }

  return {
    takesPrices: async () => Boolean(await document?.takesPrices()),

    async handOver(products: RecognizedProduct[], takesPrices: boolean) {
      // Goods without an Id aren't on file and can't become lines.
      const known = products.filter(({ Id }) => Id)
      if (products.length === 0) {
        return showMessage('没有可提交的产品，请先调整不存在的产品', '提示')
      }
      if (known.length === 0) return showMessage('档案中没有存在的商品，请先去建档！', '提示')
      const uncounted = known.find(({ qty }) => !isCounted(qty))
      if (uncounted) return showMessage(`请先填写商品“${uncounted.name}”的数量`, '提示')
      if (!document || !header) return showMessage('请求失败，请重试！')
      // A reload of the page has closed the cart.
      if (from === 'update' && !screenBelow(screen)) {
        return showMessage('页面已刷新，请返回后重新操作')
      }
      // With three goods of which two are on file the operator is asked; with all on file, nobody
      // is.
      const content = '有未建档商品，提交后将过滤新品，是否继续提交？'
      if (known.length < products.length && !(await showModal({ content }))) return
      // Without the right to prices the fields are left out altogether, so no price that was read
      // is sent along.
      const read = known.map((product) => ({
        Id: Number(product.Id),
        Code: product.code,
        Name: product.name,
        Qty: product.qty ?? 0,
        ...(takesPrices && {
          Price: product.price,
          Amount: product.amount,
          Doubt: product.doubts?.price,
        }),
        UnitName: product.unit,
      }))
      const { send, priceName } = document
      const lines = await importRead(read, (items) => send(header, items), priceName)
      // Without lines the screen stays open and the goods are kept.
      if (lines) handOn(lines)
    },
  }
}

/** A count sheet gets goods of its batch alone. */
function inBatch(lines: DocumentLine[], header?: SheetHeader): DocumentLine[] {
  const { batch } = (header ?? {}) as Partial<CountHeader>
  // The result may be empty, and is handed on even so.
  const covered = lines.filter((line) => isCovered(line, batch))
  if (covered.length < lines.length) showToast('已自动过滤不在盘点范围内的商品')
  return covered
}
