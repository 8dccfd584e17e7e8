import type { Cart, DocumentLine } from '@/bll/product'
import { showModal } from '@/common/wxp'

/** Refuses a line that would be one too many. Those in the cart may always change. */
export function hasRoom(line: DocumentLine, cart: Cart): boolean {
  const isFull = cart.jugeMoreThanLimitBeforeAddCarts(line)
  if (isFull) {
    void showModal({
      title: `单据明细数量超出${cart.limit}项`,
      content: '如需继续添加商品，请保存单据后另建新单',
      confirmText: '知道了',
      showCancel: false,
    })
  }
  return !isFull
}
