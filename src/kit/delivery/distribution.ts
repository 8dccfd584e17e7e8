import { isQuaden } from '@/common/edition'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { showModal } from '@/common/wxp'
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

const outOfDate = new Set(['单据已被其他人修改，请退出重试', '单据已被其他人审核'])

/**
 * The answer to an approval; nothing where the operator has seen an older state of the document.
 * Its detail loads again, whatever the answer.
 */
export async function withRefresh<Reply extends ResponseEnvelope>(
  answer: Promise<Reply | undefined>,
): Promise<Reply | undefined> {
  const reply = await answer
  if (!outOfDate.has(reply?.Message ?? '')) return reply
  const content = '单据已被其他人修改，请刷新数据'
  await showModal({ content, confirmText: '刷新数据', showCancel: false })
  return undefined
}
