import { money } from '@/common/numberFormat'
import { session } from '@/common/session'
import type { DocumentLine } from '@/bll/product'
import type { SheetOutcome, SheetReading } from '@/kit/sheet/family'
import type { BrandHeader } from '@/services/deliveryCalls'

/** What a document says above its lines that passes between a tenant and its brand tenant. */
export const brandFacts: SheetReading<BrandHeader>['facts'] = (header) => [
  { label: '业务单号', value: header.SheetNo },
  { label: '配送商户', value: header.ToTenantName },
  { label: '收货商户', value: header.TenantName },
  { label: '收货门店', value: header.BranchName },
]

export const brandSuccess: SheetOutcome<BrandHeader> = {
  title: '提交成功',
  facts: ({ BranchName }) => [{ label: '生效门店', value: BranchName }],
  ways: ['detail', 'again'],
}

/** What a line comes to, for those who may see it. */
export const amountFacts = ({ subTotalPrice }: DocumentLine) => [
  session.hasDeliveryPriceGrant && `【小计】${money(subTotalPrice)}`,
]
