import { computed, ref } from 'vue'
import type { GoodsFile } from '@/bll/goodsFile/file'
import { grossMargin, priceForMargin } from '@/bll/goodsFile/rules'
import { formatFloat } from '@/common/numberFormat'
import { showMessage } from '@/common/wxp'

/** The margin in percent. It follows the prices, unless it is typed: then the sale price follows. */
export function useMargin(file: GoodsFile) {
  const typed = ref<string>()
  const value = computed(() => typed.value ?? grossMargin(file))

  function follow() {
    typed.value = undefined
  }

  function enter(text: string) {
    typed.value = text
    if (text) file.SalePrice = priceForMargin(file.PurcPrice, Number(text)) ?? file.SalePrice
  }

  async function leave() {
    const rate = Number(typed.value || NaN)
    typed.value = rate < 100 ? formatFloat(rate) : undefined
    if (rate > 100) await showMessage('毛利率不能超过100%')
  }

  return { value, follow, enter, leave }
}
