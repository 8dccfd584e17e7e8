/*
 * Answers two calls for settings with fixed values, apart from what follows from the tenant's
 * edition and phone. Both need the tenant of a login, so they belong under `calls`.
 */
import { isOnlyMorvel } from '../src/common/edition'
import { ok, type Area } from './server'

/**
 * The edition switches the price prompt and the stock flag together.
 */
export const setting: Area = {
  calls: {
    'api/v1/systemsetting': ({ tenant }) =>
      ok({
        PriceFormat: '#,###,###,##0.00',
        QtyFormat: '#########0.000',
        AmountFormat: '#,###,###,##0.00',
        ThisWeekAndLastWeekCalculateRule: 1,
        ItemPriceMaxValue: 99_999,
        PriceGreaterThanMaxValuePromptWay: isOnlyMorvel(tenant.edition) ? 2 : 1,
        IsChangeStockInItemFiles: isOnlyMorvel(tenant.edition) ? 'N' : 'Y',
        ZCanCreateBranchSheet: 'Y',
      }),
    'qvtool/ClientQVToolSystemSetting/GetSystemSetting': ({ tenant }) =>
      ok({
        Footer1: { Value: '谢谢惠顾，欢迎再次光临！' },
        Footer2: { Value: `服务热线 ${tenant.phone}` },
        Footer3: { Value: '' },
      }),
  },
}
