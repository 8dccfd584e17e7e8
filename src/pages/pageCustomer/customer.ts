import type { Choice } from '@/common/pickers'
import type { Customer } from '@/common/records'
import { succeeded } from '@/common/succeeded'
import { getCustomerList } from '@/services/partner'

/** The price that a customer buys at. */
export const priceRules: Choice[] = [
  '批发价1',
  '批发价2',
  '批发价3',
  '批发价4',
  '批发价5',
  '零售价',
  '配送价',
  '约定价',
  '最近批发价',
].map((Name, Id) => ({ Id, Name }))

/** The price rule of a customer with a price for each goods. */
export const AGREED = 7

export const settlementMethods: Choice[] = [
  { Id: 0, Name: '现付' },
  { Id: 1, Name: '后付' },
]

/** Null when there is none any more. Where nobody knows, the operator has been told why. */
export async function findCustomer(Id: number): Promise<Customer | null | undefined> {
  const reply = await getCustomerList({ Id, IsSelectAll: 'Y' })
  return succeeded(reply) ? (reply.rows.find((row) => row.Id === Id) ?? null) : undefined
}
