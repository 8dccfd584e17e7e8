/*
 * Keeps the sale settings of a tenant and the push notices of its operators, both in memory.
 * Saving settings and all calls about notices go through `onlyWith`, each group under its own
 * right, while reading the settings does not. The two saves differ: settings are merged into what
 * is there, notices are replaced as a whole.
 */
import { isQuaden } from '../src/common/edition'
import { perTenant } from './goods'
import { onlyWith } from './permission'
import { ok, recordIn, type Area, type Ask } from './server'

type Settings = Record<string, unknown>

/** As shops have them after some years: some were never set, others emptied. */
const saleSettingsOf = perTenant(({ edition, name }): Settings => ({
  DOWN_IsWXPayPushBill: 'Y',
  DOWN_IsWXPayPushBillThenNotPrintBill: 'N',
  NewBillPrintTitle: name,
  BillPrintBranch: '',
  IsAutoFreshNo: 'Y',
  IsAutoBarcode: 'N',
  IsAutoPriceCreate: 'Y',
  AutoPrice: 500,
  change_item_price: 'N',
  IsSpecialPricedDownElectronicScale: '1',
  SmallChangeRound: isQuaden(edition) ? '7' : '1',
  IsHungBill: 'N',
  HungBillNum: 3,
  PosAccountMoneyHidden: 'Y',
  DOWN_SetHarlunePayCodeByPosClient: isQuaden(edition) ? 'N' : 'Y',
  EntervipNopage: '',
}))

/** Only the maker changes them. */
const ReadOnlySettings = ['IsDefineItemNo']

/** The notices that each operator gets, by their id. */
const noticesOf = perTenant(() => new Map<number, Settings>())
/**
 * Told only until an operator saves for the first time; they are not mixed into what was saved.
 */
const usualNotices = { NTF_DailyReport: 'Y', NTF_MonthlyReport: 'N', NTF_ZerolnventoryAlert: 'Y' }

export const saleSettings: Area = {
  calls: {
    'api/v1/SaleSetting/index': ({ tenant }) =>
      ok({ settings: saleSettingsOf(tenant), ReadOnlySettings }),
    ...onlyWith('saleSettings', {
      'api/v1/salesetting/save': ({ tenant, params }: Ask<Settings>) => {
        // Names that were not sent keep their values. New names are added, unlike with the
        // purchase settings.
        Object.assign(saleSettingsOf(tenant), recordIn(params))
        return ok()
      },
    }),
    ...onlyWith('messagePush', {
      'api/v1/MessagePushSetting': ({ tenant, operator }) =>
        ok(noticesOf(tenant).get(operator.id) ?? usualNotices),
      'api/v1/MessagePushSetting/save': ({ tenant, operator, params }: Ask<Settings>) => {
        // A notice left out here is also missing from the next answer.
        noticesOf(tenant).set(operator.id, recordIn(params))
        return ok()
      },
    }),
  },
}
