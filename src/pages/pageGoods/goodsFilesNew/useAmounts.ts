import { computed, ref } from 'vue'
import { isNumeric, limitPrice } from '@/bll/goodsFile/rules'
import { onlyApply } from '@/common/adapter'
import { toNothing } from '@/common/failures'
import type { Numeric } from '@/common/numberFormat'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { showToast } from '@/common/wxp'
import { addCostPriceAdjustSheet } from '@/services/costAdjust'
import { stockAdjust } from '@/services/product'
import type { FileEditor } from './useFileEditor'

type Amount = 'StockQty' | 'CostPrice'

const names = {
  StockQty: { title: '库存数量', done: '库存调整成功', failed: '库存调整失败' },
  CostPrice: { title: '成本价', done: '成本价调整成功', failed: '成本价调整失败' },
}

/** The stock and the cost price of a goods on file, which are changed at once and not by saving. */
export function useAmounts({ file, settle, isEditing, mayEdit }: FileEditor) {
  /** The one that is being entered. */
  const entered = ref<Amount>()

  const mayChangeStock = computed(
    () => isEditing.value && session.sysSetting?.IsChangeStockInItemFiles === 'Y',
  )

  function enter(field: Amount) {
    if (!mayEdit) showToast('无商品编辑权限')
    else if (field === 'CostPrice' || file.BusinessWay !== 2) entered.value = field
  }

  const changeStock = (ItemId: number, Qty: Numeric) => stockAdjust({ ItemId, Qty })

  const changeCost = (ItemId: number, NewCostPrice: Numeric) =>
    addCostPriceAdjustSheet({
      Branchs: [session.branchId],
      CostAdjustSheetDetails: [
        {
          ItemId,
          PurcPrice: file.PurcPrice,
          CostPrice: file.CostPrice,
          NewCostPrice,
          Qty: file.StockQty,
        },
      ],
      Memo: '商品档案直接修改成本价',
      ApproveSheet: true,
    })

  /** Once at a time: each change of a cost price is a document of its own. */
  const confirm = (text: string) => onlyApply(() => send(text))

  async function send(text: string) {
    const field = entered.value
    if (!field || !file.Id) return
    if (!isNumeric(text)) return showToast(`${names[field].title}只能输入数字`)
    const isCost = field === 'CostPrice'
    const amount = Number(isCost ? limitPrice(text || 0) : text)
    // After a broken connection the dialog keeps what was typed.
    const reply = await (isCost ? changeCost : changeStock)(file.Id, amount).catch(toNothing)
    if (!reply) return
    if (succeeded(reply, names[field].failed)) {
      settle({ [field]: String(amount) })
      showToast(names[field].done)
    }
    entered.value = undefined
  }

  const title = computed(() => entered.value && names[entered.value].title)

  return { entered, title, mayChangeStock, enter, confirm }
}
