import { isQuaden } from '@/common/edition'
import { session } from '@/common/session'
import { ticketOf } from '@/kit/sheet/detail/ticket'
import type { SheetOutcome, SheetReading } from '@/kit/sheet/family'
import type { SheetHeader } from '@/services/sheetCalls'
import { deliveryPrices } from './prices'

/** What a document says that goes with goods from one branch to another. */
interface BetweenBranches extends SheetHeader {
  BranchName?: string
  /** The branch that gets the goods. */
  DBranchName?: string
  WarehouseName?: string
}

/** As the ticket printer calls the documents of either end. */
type End = 'DB' | 'SH'

const warehouseLabels: Record<End, string> = { DB: '发货仓库', SH: '收货仓库' }

/** How a stored document reads at the end that ships the goods, or at the one that gets them. */
export function distributionDetail(end: End, name: string) {
  const label = warehouseLabels[end]
  return {
    facts({ BranchName, DBranchName, WarehouseName, SheetNo }) {
      const warehouse = isQuaden() ? [{ label, value: WarehouseName }] : []
      return [
        { label: '发货门店', value: BranchName },
        ...(end === 'DB' ? warehouse : []),
        { label: '收货门店', value: DBranchName },
        ...(end === 'SH' ? warehouse : []),
        { label: '业务单号', value: SheetNo },
      ]
    },
    ticket(sheet) {
      const { BranchName = '', DBranchName = '', WarehouseName = '' } = sheet.header
      return {
        printData: {
          ...ticketOf(end, sheet, deliveryPrices()),
          // On a receipt the document's own branch is the sender.
          branchName: session.selectBranchName,
          orderType: `${name}: `,
          fhBranchName: BranchName,
          shBranchName: DBranchName,
          ...(isQuaden() && { warehouseName: `${label}：${WarehouseName}` }),
        },
        templateVersion: 2,
      }
    },
  } satisfies SheetReading<BetweenBranches>
}

export const distributionSuccess: SheetOutcome<BetweenBranches> = {
  title: '审核成功',
  facts: ({ BranchName, DBranchName }) => [
    { label: '发货门店', value: BranchName },
    { label: '收货门店', value: DBranchName },
  ],
  ways: ['back', 'print'],
}
