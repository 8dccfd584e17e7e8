import type { Payment, PaymentForm } from '../src/services/payment'
import { perTenant } from './goods'
import { newerPage, type Paging } from './paging'
import { onlyWith } from './permission'
import { ok, refuse, type Area, type Ask } from './server'

const builtIn = [
  { Name: '现金', PaymentType: 0, IsOpenCashBox: true },
  { Name: '微信', PaymentType: 2 },
  { Name: '支付宝', PaymentType: 2 },
  { Name: '储值卡', PaymentType: 0, IsOpenScore: false },
  { Name: '银行卡', PaymentType: 2, Status: 0 },
]
const own = [
  '美团团购券',
  '抖音团购券',
  '员工餐补',
  '中秋礼券',
  '商场储值卡',
  '第三方团购券核销（含平台补贴）',
]

/** More than a page of them. */
const paymentsOf = perTenant((): { list: Payment[] } => ({
  list: [
    ...builtIn,
    ...Array.from({ length: 18 }, (_, index) => ({
      Name: own[index] ?? `单位挂账 ${index + 1}`,
      PaymentType: 1,
      Status: index % 5 === 4 ? 0 : 1,
    })),
  ].map((payment, index) => ({
    Id: index + 1,
    Code: String(index + 1).padStart(2, '0'),
    Status: 1,
    IsOpenCashBox: false,
    IsOpenScore: true,
    IsAllowCharge: index < 3,
    ...payment,
  })),
}))

function search({ tenant, params }: Ask<Paging & { Query?: string }>) {
  const query = (params.Query ?? '').toLowerCase()
  const found = paymentsOf(tenant)
    .list.filter(({ Code, Name }) => `${Code} ${Name}`.toLowerCase().includes(query))
    .toSorted((a, b) => a.Code.localeCompare(b.Code))
  return ok(newerPage(found, params))
}

function save({ tenant, params }: Ask<PaymentForm & { Id?: number }>) {
  const { list } = paymentsOf(tenant)
  const { Id, Code, Name, IsEnabled, IsOpenCashBox, IsOpenScore, IsAllowCharge } = params
  const known = list.find((one) => one.Id === Id)
  if (Id && !known) return refuse('付款方式不存在')
  const isTaken = list.some((one) => one !== known && one.Code.toLowerCase() === Code.toLowerCase())
  if (isTaken) return refuse('付款方式编码已存在')
  const payment = known ?? {
    Id: Math.max(...list.map((one) => one.Id)) + 1,
    PaymentType: 1,
  }
  const Status = IsEnabled ? 1 : 0
  Object.assign(payment, { Code, Name, Status, IsOpenCashBox, IsOpenScore, IsAllowCharge })
  if (!known) list.push(payment as Payment)
  return ok()
}

function remove({ tenant, params: { Ids } }: Ask<{ Ids: number[] }>) {
  const payments = paymentsOf(tenant)
  const isGone = ({ Id }: Payment) => Ids.includes(Id)
  if (payments.list.some((one) => isGone(one) && one.PaymentType !== 1)) {
    return refuse('系统付款方式不能删除')
  }
  payments.list = payments.list.filter((one) => !isGone(one))
  return ok()
}

export const payments: Area = {
  calls: {
    'api/v1/Payment/index': search,
    ...onlyWith('payment', {
      'api/v1/Payment/create': save,
      'api/v1/Payment/edit': save,
      'api/v1/Payment/delete': remove,
    }),
  },
}
