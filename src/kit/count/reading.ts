import { isQuaden } from '@/common/edition'
import type { SheetReading } from '@/kit/sheet/family'
import type { CountHeader } from '@/services/inventoryBatch'
import CountLine from './CountLine.vue'

/** How a stored count sheet reads. None is approved by itself. */
export const countReading = {
  facts: (header) => [
    { label: '门店信息', value: header.BranchName },
    ...(isQuaden() ? [{ label: '仓库信息', value: header.WarehouseName }] : []),
    { label: '盘点单号', value: header.SheetNo },
  ],
  line: CountLine,
  memo: { isSavedQuietly: true },
} satisfies SheetReading<CountHeader>
