import { ok, type Area } from './server'

export const setting: Area = {
  calls: {
    'api/v1/systemsetting': () =>
      ok({
        PriceFormat: '#,###,###,##0.00',
        QtyFormat: '#########0.000',
        AmountFormat: '#,###,###,##0.00',
        ThisWeekAndLastWeekCalculateRule: 1,
        ItemPriceMaxValue: 99_999,
        PriceGreaterThanMaxValuePromptWay: 1,
        IsChangeStockInItemFiles: 'N',
        ZCanCreateBranchSheet: 'Y',
      }),
  },
}
