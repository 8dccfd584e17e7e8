import { isMorvel, isRt, isZB } from '@/common/edition'
import type { Choice } from '@/common/pickers'
import type { Validator } from '@/common/validator'

export const settlementMethods: Choice[] = [
  { Id: 0, Name: '临时' },
  { Id: 1, Name: '指定账期' },
  { Id: 2, Name: '货到付款' },
  { Id: 3, Name: '指定日期' },
]

export const priceRules: Choice[] = [
  { Id: 0, Name: '进价' },
  { Id: 1, Name: '成本价' },
  { Id: 2, Name: '零售价' },
  { Id: 3, Name: '上一次进价' },
  { Id: 4, Name: '约定价' },
]

/** Where one state says both. */
export const quadenStates: Choice[] = [
  { Id: '0', Name: '正常' },
  { Id: '1', Name: '业务冻结' },
  { Id: '2', Name: '账款冻结' },
  { Id: '3', Name: '淘汰' },
]

/** Where suppliers have the short form. */
export const shortStates: Choice[] = [
  { Id: 'Y', Name: '正常' },
  { Id: 'N', Name: '锁定' },
]

export const JOINT_OPERATION = 2
const CONSIGNMENT_BY_RATE = 3

/** Goods bought in this way are settled by a rate. */
export const hasRate = (way: number) =>
  isMorvel() && [JOINT_OPERATION, CONSIGNMENT_BY_RATE].includes(way)

/** Seen from a store: the supplier is the head office's. */
export const isHeadOffices = ({ BranchType }: { BranchType?: string }) =>
  !isZB() && (BranchType || 'Z') === 'Z'

export const mayEdit = (supplier: { BranchType?: string }) => isRt() || !isHeadOffices(supplier)

/** The supplier that every tenant has from the beginning can't be changed. */
export function checkBuiltIn(checks: Validator, stored: { Code: string } | undefined) {
  const message = '供应商[自采供应商]为系统内置供应商，无法编辑与删除！'
  checks.add(stored?.Code, 'isEqual:000', message)
}
