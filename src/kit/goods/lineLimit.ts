import { showModal } from '@/common/wxp'

/** Refuses more lines than a document may have. */
export function hasRoom(lineCount: number, limit: number): boolean {
  const isFull = lineCount > limit
  if (isFull) {
    void showModal({
      title: `单据明细数量超出${limit}项`,
      content: '如需继续添加商品，请保存单据后另建新单',
      confirmText: '知道了',
      showCancel: false,
    })
  }
  return !isFull
}
