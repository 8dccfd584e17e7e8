import { computed, shallowRef, watch } from 'vue'
import { lineOf } from '@/bll/goodsFile/components'
import { toNothing } from '@/common/failures'
import { pick } from '@/common/pick'
import { showMessage, showToast } from '@/common/wxp'
import { queryItemPackageSplitDetail, type Component } from '@/services/product'
import type { FileEditor } from './useFileEditor'

/** What the goods on the form is made of. A screen of its own changes it. */
export function useComponents({ file, source }: FileEditor) {
  const stored = shallowRef<Component[]>([])

  /** As the chosen kind would hold them. */
  const lines = computed(() => {
    const { ItemType } = file
    const hasQuantities = !['W', 'M'].includes(source.value?.kind ?? '')
    const shown = ItemType === 'W' ? stored.value.slice(0, 1) : stored.value
    return shown.map(lineOf(ItemType, hasQuantities ? '0' : '1'))
  })

  watch(
    source,
    async (goods) => {
      stored.value = []
      if (!goods || goods.kind === 'G') return
      const reply = await queryItemPackageSplitDetail({ ItemId: goods.id }).catch(toNothing)
      if (reply?.Code === 0 && goods === source.value) stored.value = reply.rows
    },
    { immediate: true },
  )

  async function edit() {
    if (!file.Id) return showMessage('请先保存或进入编辑后的商品')
    const kind = source.value?.kind
    if (kind === 'G') return showMessage('商品类型初始为普通商品，请先保存商品')
    if (kind !== file.ItemType) return showMessage('商品类型已修改，请先保存商品')
    const changed = await pick('components', { itemId: file.Id, itemType: file.ItemType })
    if (changed) stored.value = changed
  }

  /** Goods sold by the piece are made of one other goods. */
  function tellOfKind() {
    if (file.ItemType === 'W' && stored.value.length > 1) {
      showToast('按个销售类型只能有一条成分商品')
    }
  }

  return { lines, edit, tellOfKind }
}
