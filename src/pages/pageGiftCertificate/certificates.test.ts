/*
 * Tests the certificate code against the test backend, partly through the editor screen. Forms of
 * all seven kinds are stored and read back, an edit made on the screens is compared with the
 * record before it, and a table of entries is run through checksOf alone. Most cases start from
 * the form in filled and override only what they are about.
 */
import { beforeAll, expect, test } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import type { Choice } from '@/common/pickers'
import { session } from '@/common/session'
import { showScreens, tap } from '@/components2/shared/testing'
import { confirmed, enter, openScreen, shown } from '@/kit/testing'
import { refreshBranches } from '@/kit/home/operatorData'
import { createCoupon, getCouponDetail, getCouponIndex } from '@/services/giftCertificate'
import { getDate } from '@/utils/date'
import {
  checksOf,
  formOf,
  joined,
  newForm,
  recordOf,
  scopesOf,
  type CertificateForm,
  type Scopes,
} from './certificate'
import GiftCertificateAdd from './GiftCertificateAdd/GiftCertificateAdd.vue'
import GiftCertificateBranch from './GiftCertificateBranch/GiftCertificateBranch.vue'

const FOLDER = 'pages/pageGiftCertificate'
const EDITOR = `${FOLDER}/GiftCertificateAdd/GiftCertificateAdd`

// The edit test walks from the editor to the branch screen and back, so both have to be available.
beforeAll(() =>
  showScreens({
    [EDITOR]: GiftCertificateAdd,
    [`${FOLDER}/GiftCertificateBranch/GiftCertificateBranch`]: GiftCertificateBranch,
  }),
)

/**
 * Looks a certificate up by its text among those of today and returns the first one's id, or 0 if
 * there is none.
 */
async function idOf(Query: string) {
  const [BeginDate, EndDate] = [getDate(), getDate()]
  const reply = await getCouponIndex({ BeginDate, EndDate, Query, Status: -1, PageIndex: 0 })
  return reply?.rows[0]?.GiftVoucherId ?? 0
}

const stored = async (SheetId: number) => (await getCouponDetail({ SheetId }))?.Data

const water = { Id: 1, Name: '清源天然矿泉水原味350ml' }
const juice = { Id: 5, Name: '清源天然矿泉水柠檬味550ml' }
const drinks = { Id: 2, Name: '饮料' }

/**
 * A complete form that passes the checks: type 0, worth 12.5, valid for 30 days.
 */
const filled: CertificateForm = { ...newForm(), Name: '国庆券', Value: 12.5, ValidDays: 30 }
/**
 * What the validity fields that are not sent come back as: 0 for days, empty text for dates. The
 * cases enter these values from the start, or the comparison with the form read back would fail.
 */
const dated = { ValidType: 1, ValidStart: 0, ValidDays: 0 }
const undated = { ValidStartDate: '', ValidEndDate: '' }

test.each<[Partial<CertificateForm>, Partial<Scopes>]>([
  [{ Type: 0, ...undated }, { exceptions: [water, juice] }],
  [
    { Type: 1, ...dated },
    { categories: [drinks], exceptions: [water] },
  ],
  [
    { Type: 2, ...undated, ValidStart: 3 },
    { goods: [water], exceptions: [juice] },
  ],
  [{ Type: 3, ...undated, Value: 85 }, { categories: [drinks] }],
  [{ Type: 4, ...dated, Value: 85, Description: '限一张' }, { exceptions: [] }],
  [{ Type: 5, ...undated, Value: 85 }, { goods: [water, juice] }],
  [{ Type: 6, ...dated, Value: 0, MinimumConsumeAmt: 9.9 }, { goods: [water] }],
])('a certificate comes back as it was entered: %j', async (entered, chosen) => {
  await loggedInBackend()
  const form = { ...filled, ...entered }
  const branches = [{ Id: session.branchId + 1, Name: '文三路店' }]
  // scopesOf without rows supplies an empty list for each scope, so the comparison below also
  // shows that nothing landed in a scope that was not chosen.
  const scopes = { ...scopesOf(), branches, ...chosen }
  expect(checksOf(form, scopes, true).start()).toBeUndefined()
  expect(await createCoupon(recordOf(form, scopes))).toMatchObject({ Code: 0 })
  // The cases all use the same name, so the first row found has to be the certificate just
  // created.
  const record = await stored(await idOf('国庆券'))
  if (!record) throw new Error('Nothing was stored')
  expect(formOf(record)).toEqual(form)
  expect(scopesOf(record.GiftVoucherRelationShips ?? [])).toEqual(scopes)
})

test('an edit changes nothing else, neither what the app refuses nor what it does not know', async () => {
  await loggedInBackend()
  await refreshBranches()
  const id = await idOf('周年庆')
  const before = await stored(id)
  // This record holds what a new one could not: 20.55 has two decimals, and RefType 2 is none of
  // the known scopes. Both have to survive the edit.
  expect(before).toMatchObject({ Value: 20.55, GiftVoucherRelationShips: [{ RefType: 2 }, {}, {}] })
  await openScreen(EDITOR, { sheetId: id }, '请选择适用门店')
  await enter('规则说明', '仅限会员')
  await tap('请选择适用门店')
  await shown('所有门店')
  await tap('文三路店')
  await tap('确定')
  await shown('保存')
  // Whoever only looks leaves the branches as they are.
  await tap('文三路店')
  // The editor now shows the chosen branch's name, so tapping it opened the branch screen again.
  // Confirming there without a change must neither drop the branch nor add it twice.
  await shown('所有门店')
  await tap('确定')
  await shown('保存')
  await tap('保存')
  expect(await confirmed()).toBe('保存成功！')
  const after = await stored(id)
  // The rows are compared apart from the other fields, since the new branch adds one to them.
  const { GiftVoucherRelationShips: rows = [], ...record } = before ?? {}
  expect(after).toMatchObject({
    ...record,
    Description: '仅限会员',
    GiftVoucherRelationShips: expect.arrayContaining(rows ?? []),
  })
  // The branch added here comes first, then the known exception, then the two rows of type 2 that
  // rowsOf appends from the stored record.
  expect(after?.GiftVoucherRelationShips?.map(({ RefType }) => RefType)).toEqual([0, 4, 2, 2])
})

const several = (count: number): Choice[] =>
  Array.from({ length: count }, (_, index) => ({ Id: index + 1, Name: '' }))

// Each case gives changes to the form, changes to the scopes and the first fault expected,
// undefined for none. The pairs stand on both sides of a limit: 10 branches pass and 11 do not.
test.each<[Partial<CertificateForm>, Partial<Scopes>, fault: string | undefined]>([
  [{ Name: '' }, {}, '名称不能为空，请填写'],
  [{ MinimumConsumeAmt: '' }, {}, '最低消费限制不能为空，请填写'],
  [{ Value: '' }, {}, '抵扣金额不能为空，请填写'],
  [{ Value: '10.50' }, {}, undefined],
  [{ Value: '10.55' }, {}, '抵用金额只支持一位小数，且必须大于0'],
  [{ Value: '0' }, {}, '抵用金额只支持一位小数，且必须大于0'],
  [{ Type: 4, Value: '80.0' }, {}, undefined],
  [{ Type: 4, Value: '100' }, {}, '折扣必须为1-99之间的整数'],
  [{ ValidStart: ' ' }, {}, '领取后生效天数不能为空，请填写'],
  [{ ValidStart: '1.5' }, {}, '领取后生效天数必须是大于或等于0的整数'],
  [{ ValidDays: '' }, {}, '有效天数必须为大于0的整数，在1~999999之间'],
  [{ ValidDays: '', ValidType: 1 }, {}, undefined],
  [{}, { branches: several(10) }, undefined],
  [{}, { branches: several(11) }, '选择门店不能超过10个'],
  [{ Type: 1 }, {}, '请选择至少一个适用类别'],
  [{ Type: 2 }, {}, '请选择至少一个适用商品'],
  [{ Type: 6, Value: '' }, { goods: several(1) }, undefined],
  [{ Type: 6 }, { goods: several(2) }, '兑换券只能选择一个适用商品'],
])('a new certificate with %j for %j: %s', (entered, chosen, fault) => {
  // Passing true treats the form as new; otherwise the checks of name, value and days would be
  // skipped.
  const checks = checksOf({ ...filled, ...entered }, { ...scopesOf(), ...chosen }, true)
  expect(checks.start()?.errMsg).toBe(fault)
})

test('what is picked again keeps its place', () => {
  // The ids 1 and '1' count as the same. The entry stays in first place, but the object picked
  // last replaces the earlier one.
  expect(joined([water, juice], [drinks, { ...water, Id: '1' }])).toEqual([
    { ...water, Id: '1' },
    juice,
    drinks,
  ])
})
