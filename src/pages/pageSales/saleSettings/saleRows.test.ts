/*
 * Checks which settings each edition shows and sends, and how stored values are read and written
 * back. The edition is switched through session.tenantType, which works because the rows are built
 * anew at each call.
 */
import { expect, test } from 'vitest'
import { TenantType } from '@/common/enums'
import { session } from '@/common/session'
import { readSettings, saleTabs, written } from './saleRows'

const notInQuadenFamily = [
  'EmailAdress',
  'HungBillNum',
  'IsHungBill',
  'IsProhibitSaleRcaTime',
  'PosAccountMoneyHidden',
  'Pos_Speprice_All',
  'SyncPosPriceToItemWhenZero',
  'change_item_price',
  'pos_show_promfrtext',
]
const notInQuaden = ['IsSpecialPricedDownElectronicScale', 'pos_return_tj']

test.each<[edition: keyof typeof TenantType, missing: string[], toHalfYuan: string | undefined]>([
  ['varsen', [], '5'],
  ['jn', [], undefined],
  ['gw', [], undefined],
  ['quaden', [...notInQuadenFamily, ...notInQuaden], '7'],
  ['pb', notInQuadenFamily, '7'],
  ['quadenPro', notInQuadenFamily, '7'],
])('%s sends what it shows, and rounds in its own way', (edition, missing, toHalfYuan) => {
  session.tenantType = TenantType.varsen
  // Varsen shows every setting but the quaden family's own rounding switch, so its names serve as
  // the list against which the others are compared.
  const all = Object.keys(readSettings({ settings: {} }))
  session.tenantType = TenantType[edition]
  const settings = readSettings({ settings: {} })
  const sent = Object.keys(written(settings))
  // The quaden family has IsQuicklyEraseZero in place of DOWN_QuickMoling, so the latter is
  // missing there as well.
  expect(all.filter((name) => !sent.includes(name)).toSorted()).toEqual(
    [...missing, ...(toHalfYuan === '7' ? ['DOWN_QuickMoling'] : [])].toSorted(),
  )
  expect(sent.includes('IsQuicklyEraseZero')).toBe(toHalfYuan === '7')
  const rows = Object.values(saleTabs(settings, [])).flatMap((groups) =>
    Object.values(groups).flat(),
  )
  const roundings = rows.find(({ field }) => field === 'SmallChangeRound')?.list
  // The sixth entry rounds to half a yuan. It has its own id in the quaden family and is absent
  // for jn and gw.
  expect(roundings?.[5]?.Id).toBe(toHalfYuan)
})

test('what was never set is as the tills have it, and an emptied text stays empty', () => {
  session.tenantType = TenantType.varsen
  // An empty switch or list falls back to its default, an empty AutoPrice is kept, and a title of
  // null becomes an empty text. HungBillNum is missing altogether and gets 5.
  const stored = {
    IsAutoBarcode: 'N',
    IsHungBill: '',
    IsSpecialPricedDownElectronicScale: 1,
    AutoPrice: '',
    SmallChangeRound: '',
    NewBillPrintTitle: null,
    Unknown: 'Y',
  }
  const sent = written(readSettings({ settings: stored }))
  expect(sent).toMatchObject({
    IsAutoBarcode: 'N',
    IsHungBill: 'Y',
    IsSpecialPricedDownElectronicScale: '1',
    AutoPrice: '',
    HungBillNum: 5,
    SmallChangeRound: '0',
    NewBillPrintTitle: '',
  })
  expect(sent).not.toHaveProperty('Unknown')
})
