/*
 * Defines which figures the home screen can show, in which modules and order, and works out what
 * is left for an edition and an operator. Conditions are kept as functions and run on every
 * listing, so the result follows the session's edition. The keys double as the names by which
 * items are hidden.
 */
import { isJN } from '@/common/edition'
import { hasStatistics, type FigureName } from './figures'

interface DataItem {
  label: string
  valueKey: FigureName
  showCondition?: () => boolean
}

interface DataModule {
  key: string
  title: string
  items: DataItem[]
  showCondition?: () => boolean
}

export const section3Modules: DataModule[] = [
  {
    key: 'posAmount',
    title: 'POS金额',
    items: [
      { label: '客单数', valueKey: 'BillCount' },
      { label: '客单价', valueKey: 'PerCustomerTransaction' },
      { label: 'POS金额', valueKey: 'Amt' },
      { label: '退货金额', valueKey: 'TotalReturn' },
      { label: '线上金额', valueKey: 'OnlineAmount', showCondition: hasStatistics },
      { label: '线下金额', valueKey: 'OfflineAmount', showCondition: hasStatistics },
    ],
  },
  {
    key: 'memberData',
    title: '会员数据',
    items: [
      { label: '新增会员', valueKey: 'CreateMember' },
      { label: '会员消费', valueKey: 'MemberConsume' },
      { label: '充值金额', valueKey: 'MemberNewSavingAmount' },
      { label: '会员客流', valueKey: 'MemberTraffic' },
      { label: '储值付款', valueKey: 'MemberCardConsume' },
    ],
    showCondition: hasStatistics,
  },
  {
    key: 'wholesaleData',
    title: '批发数据',
    items: [
      { label: '批发金额', valueKey: 'SheetAmountSW' },
      { label: '批发退货', valueKey: 'SheetAmountSR' },
      { label: '批发单数', valueKey: 'SheetCountSW' },
      { label: '批发退单', valueKey: 'SheetCountSR' },
    ],
    // One edition has the statistics but no wholesale, so it ends with two modules where others
    // have three.
    showCondition: () => hasStatistics() && !isJN(),
  },
]

/** Until the operator has chosen, only the first module shows. */
export const hiddenAtFirst = section3Modules
  .slice(1)
  .flatMap(({ items }) => items.map(({ valueKey }) => valueKey))

/**
 * Without a condition, an item or module is offered everywhere.
 */
const isOffered = ({ showCondition }: DataItem | DataModule) => showCondition?.() ?? true

/** What the edition has and the operator hasn't hidden. The first module stands even when empty. */
export function listModules(hidden: string[] = []): DataModule[] {
  // Modules are sorted out by edition before their items are, and emptied ones go last. The first
  // module has no condition, so index 0 is always that one. The entries are built anew, which
  // leaves the shared definition untouched.
  return section3Modules
    .filter(isOffered)
    .map(({ key, title, items }) => ({
      key,
      title,
      items: items.filter((item) => isOffered(item) && !hidden.includes(item.valueKey)),
    }))
    .filter(({ items }, index) => index === 0 || items.length > 0)
}
