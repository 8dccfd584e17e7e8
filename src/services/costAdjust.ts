import { call } from '@/bll/call'
import type { Numeric } from '@/common/numberFormat'

interface CostAdjustLine {
  ItemId: number
  PurcPrice: Numeric
  /** Before the adjustment. */
  CostPrice: Numeric
  NewCostPrice: Numeric
  /** In stock. */
  Qty: Numeric
}

export const addCostPriceAdjustSheet = call<
  {
    /** Where the new cost prices hold. */
    Branchs: number[]
    CostAdjustSheetDetails: CostAdjustLine[]
    Memo: string
    /** Approves the sheet at once. */
    ApproveSheet?: boolean
  },
  { Id: number; SheetNo: string }
>({
  name: '新增成本调价单',
  key: 'addCostPriceAdjustSheet',
  newer: 'api/v1/CostAdjustSheet/create',
  writes: true,
})
