/*
 * Builds the part of a sheet family that brand documents share: the names of its tracking points,
 * the facts of a stored document and the success screen. The caller spreads in the rest.
 */
import type { SheetFamily } from '@/kit/sheet/family'
import StockLine from '@/kit/stock/StockLine.vue'
import type { BrandHeader } from '@/services/deliveryCalls'

/** What the documents have in common that pass between a tenant and its brand tenant. */
export const brandFamily = (name: string, cart: string) =>
  ({
    name,
    points: {
      list: `${name}单据列表`,
      query: `${name}单据查询条件`,
      cart,
      detail: `${name}单据详情`,
      success: `${name}成功页`,
    },
    detail: {
      // `ToTenantName` is the tenant that ships, `TenantName` the one that receives.
      facts: (header) => [
        { label: '业务单号', value: header.SheetNo },
        { label: '配送商户', value: header.ToTenantName },
        { label: '收货商户', value: header.TenantName },
        { label: '收货门店', value: header.BranchName },
      ],
      line: StockLine,
    },
    success: {
      title: '提交成功',
      // Only the receiving branch is named here.
      facts: ({ BranchName }) => [{ label: '生效门店', value: BranchName }],
      ways: ['detail', 'again'],
    },
  }) satisfies Partial<SheetFamily<BrandHeader>>
