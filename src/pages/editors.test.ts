/*
 * Puts the editors through two trials, both driven by the table `editors`. In the first, a
 * colleague stores other fields while the screen stands open, and saving there must keep both
 * changes. In the second, a save is stored but its answer is lost, and the operator then enters
 * the old value again, which must really reach the record. Screens are worked through their labels
 * and buttons, while the outcome is read past them, straight from the back end. A new editor needs
 * a row in the table and its component in `runScreens`.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend, loseAnswerTo, type tenants } from '../../backend/testing'
import { dataOf } from '@/common/succeeded'
import { open, pause, type Options } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { enter, field, runScreens, shown, shows, tapAgain } from '@/kit/testing'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { operatorBack } from '@/platform/screens/stack'
import {
  editCoupon,
  getCouponDetail,
  getCouponIndex,
  type GiftVoucherRelation,
} from '@/services/giftCertificate'
import { editItemStyle, getItemStyleByCode } from '@/services/itemStyle'
import {
  editMemberCategory,
  getMemberCategoryDetail,
  getMemberDetail,
  memberUpdate,
} from '@/services/member'
import { createVendor, getCreateCustomer, GetVendorDetail } from '@/services/partner'
import { editPayment, getPaymentIndex } from '@/services/payment'
import { editPointsRule, getPointsRuleDetail } from '@/services/pointsRule'
import { editPosclient, getPosclientDetail } from '@/services/posclient'
import {
  editApplyItemInfo,
  editItemInfo,
  getApplyItemInfo,
  getGoodDetail,
  getSaveItemInfo,
} from '@/services/product'
import { editDiscountRule, getDiscountRuleDetail } from '@/services/rechargeRule'
import { getTenantContact, saveTenantContact } from '@/services/tenant'
import { dayOf } from '@/utils/date'
import GiftCertificateAdd from './pageGiftCertificate/GiftCertificateAdd/GiftCertificateAdd.vue'
import GiftCertificateList from './pageGiftCertificate/GiftCertificateList/GiftCertificateList.vue'
import { editUser, getUserDetail } from '@/services/user'
import AddCustomerType from './addCustomerType/addCustomerType.vue'
import { findCustomer } from './pageCustomer/customer'
import CustomerDetail from './pageCustomer/customerDetail/customerDetail.vue'
import AddSupplierType from './pageSupplier/addSupplierType/addSupplierType.vue'
import SupplierDetail from './pageSupplier/supplierDetail/supplierDetail.vue'
import ClothFiles from './pageCloth/clothFiles/clothFiles.vue'
import { styleFrom, styleRecord } from './pageCloth/style'
import GoodsApply from './pageGoods/goodsApply/goodsApply.vue'
import GoodsFiles from './pageGoods/goodsFiles/goodsFiles.vue'
import GoodsFilesNew from './pageGoods/goodsFilesNew/goodsFilesNew.vue'
import Editmember from './pageMarket/editmember/editmember.vue'
import MemberCategoryDetail from './pageMember/memberCategoryDetail/memberCategoryDetail.vue'
import { formOf, recordOf } from './pageMember/points'
import PointsRuleDetail from './pageMember/pointsRuleDetail/pointsRuleDetail.vue'
import RechargeDiscountRuleDetail from './pageMember/rechargeDiscountRuleDetail/rechargeDiscountRuleDetail.vue'
import Payment from './pageSales/payment/payment.vue'
import PosclientDetail from './pageSales/posclient/posclientDetail.vue'
import TenantInfo from './pageTenant/tenantInfo/tenantInfo.vue'
import UserAddOrEdit from './pageUser/userAddOrEdit/userAddOrEdit.vue'

/**
 * `Stored` is the record as the row reads and saves it. Through it the names in `mine` and
 * `theirs` are checked against real fields.
 */
interface Editor<Stored> {
  edition?: keyof typeof tenants
  route: string
  options?: Options
  /** What opens the editor, where the route is that of its list or of the record. */
  opener?: string
  /** What is entered here: the label of its field, and its name in the record. */
  mine: readonly [label: string, text: string, name: keyof Stored]
  /** What a colleague changes while the editor stands open. */
  theirs: Partial<Stored>
  /**
   * Reads the record from the back end, never from the screen, so it shows what was truly saved.
   */
  stored: () => Promise<Stored | null | undefined>
  /**
   * Stores a whole record as another operator would; `meddle` hands it all fields, changed or not.
   */
  save: (record: Stored) => Promise<unknown>
}

/** One row, in which the record's fields are known. */
const editor = <Stored>({ stored, save, theirs, ...row }: Editor<Stored>) => ({
  ...row,
  stored,
  theirs,
  // Reads the record just before saving, so that nothing but `theirs` changes. As `save` stays
  // hidden in here, the tests can treat rows of different records alike. Without a record it does
  // nothing, and the comparison with `theirs` fails later.
  async meddle() {
    const now = await stored()
    if (now) await save({ ...now, ...theirs })
  },
})

const CLERK = 8_000_103

const categories = (...ids: number[]) =>
  ids.map((RefId) => ({ RefId, RefType: 1 }) as GiftVoucherRelation)

/**
 * Shared by three rows: two screens edit the same goods, and the older edition saves through
 * another service.
 */
const goods = {
  route: 'pages/pageGoods/goodsFiles/goodsFiles',
  options: { code: '6901000001001', id: 1 },
  mine: ['助记码', 'WATER', 'Mnemonic'],
  theirs: { SalePrice: 9.9 },
  stored: () => dataOf(getGoodDetail({ Id: 1 })),
  save: editItemInfo,
} as const

/**
 * Shared by two rows; the one for `quaden` adds the fields about moving down a level.
 */
const level = {
  Code: '07',
  Scheme: 'D',
  DiscountRate: 88,
  IsCountScore: 'N',
  IsSaving: 'N',
  UpgradeCondition: 1234,
} as const

/**
 * The fields of a style beyond prices and colours. They are many because whatever the screen
 * failed to carry along would be lost on saving.
 */
const coat = {
  Name: '风衣',
  CategoryId: 3,
  BrandId: 4,
  UnitId: 2,
  VendorId: 3,
  MinPrice: 51,
  VipPrice: 52,
  TradePrice: 53,
  DeductType: 'M',
  DeductValue: 5.5,
  IsScore: false,
  IsDiscount: false,
  ScoreValue: 6,
  SeasonId: 2,
  YearId: 1,
  MaterialId: 2,
  Producer: '杭州',
  SafetyStandard: 'B类',
  ExecutiveStandard: 'GB/T 1',
  Fabric: '棉',
  Lining: '涤纶',
  Description: '不可漂白',
} as const

/** Unlike both a new rule and the stored one. */
const points = {
  ScoreWay: 0,
  MemberCategoryId: 3,
  Consume: 12,
  Score: 13,
  TimesOnBirthday: 3,
  TimesOnBirthmonth: 4,
  BeginTime: '08:00',
  EndTime: '17:30',
  TimesEveryday: 5,
  WhichDayOfMonth: '2,11',
  TimesEveryweek: 6,
  DaysOfWeek: 6,
  TimesEverymonth: 7,
  IsAddScoreByPayment: 'N',
  DiscountPriceAddScore: 'N',
  SpecialPriceAddScore: 'Y',
  ChangePriceOneAddScore: 'N',
  NoStoredValuePaymentScore: 'Y',
  NoGiftCertificatePaymentScore: 'Y',
  AddScoreByInt: 'N',
  NoScorePaidByScore: 'N',
  ChildScore: 14,
  ParentScore: 15,
  IsPaidByScore: 'Y',
  ExchangeScoreForPaying: '16',
  ExchangeScoreWorthAmount: 17,
  MaximumUsageRatio: 18,
}

/**
 * The route shows the record itself, so the editor has to be opened from there by its button.
 */
const supplier = {
  route: 'pages/pageSupplier/supplierDetail/supplierDetail',
  options: { Id: 2 },
  opener: '[aria-label=编辑]',
  // The answer is a list even for one id, and its first entry is the record.
  stored: async () => (await dataOf(GetVendorDetail({ Id: 2 })))?.[0],
  save: createVendor,
}

/**
 * The keys become the titles of the tests. A row's `mine` and `theirs` must not share a field, or
 * one change would hide the other.
 */
const editors = {
  会员: editor({
    route: 'pages/pageMarket/editmember/editmember',
    options: { memberid: 1 },
    mine: ['电话', '13900000001', 'Phone'],
    theirs: { Name: '王大明', Sex: 'W', Birthday: '1991-02-03' },
    // Reduced to the four fields that the trials touch. The birthday is cut to its day, so that it
    // can equal `1991-02-03`.
    async stored() {
      const reply = await getMemberDetail({ MemberId: 1 })
      const { Name, Phone, Sex, Birthday } = reply?.QvToolMemberDetails ?? {}
      return { Name, Phone, Sex, Birthday: dayOf(Birthday) }
    },
    // `stored` leaves the id out, so it is put back here.
    save: (member) =>
      memberUpdate({ MemberId: 1, ...member } as Parameters<typeof memberUpdate>[0]),
  }),
  商品: editor({ ...goods, route: 'pages/pageGoods/goodsFilesNew/goodsFilesNew' }),
  商品长表: editor(goods),
  旧版商品长表: editor({
    ...goods,
    edition: 'rt',
    save: (Item) => getSaveItemInfo({ Item }),
  }),
  新品申请: editor({
    route: 'pages/pageGoods/goodsApply/goodsApply',
    options: { code: '6980000000026', id: 2 },
    mine: ['助记码', 'MAHUA', 'Mnemonic'],
    theirs: { SalePrice: 8.8 },
    stored: () => dataOf(getApplyItemInfo({ Id: 2 })),
    save: editApplyItemInfo,
  }),
  收银机: editor({
    route: 'pages/pageSales/posclient/posclientDetail',
    options: { id: 1 },
    mine: ['设备编号', '77', 'Code'],
    theirs: { Status: 2, Grant: 0, BranchId: 800_012 },
    stored: () => dataOf(getPosclientDetail({ Id: 1 })),
    save: editPosclient,
  }),
  礼券: editor({
    route: 'pages/pageGiftCertificate/GiftCertificateList/GiftCertificateList',
    opener: '开业类别代金券',
    mine: ['规则说明', '周末不可用', 'Description'],
    theirs: { GiftVoucherRelationShips: categories(1, 3) },
    // The list opens the coupon by its name, so the record is found the same way: first the row,
    // then its details by the id found there.
    async stored() {
      const all = { BeginDate: '', EndDate: '9999', Query: '开业类别代金券', Status: -1 }
      const [found] = (await getCouponIndex({ PageIndex: 0, ...all }))?.rows ?? []
      return found && dataOf(getCouponDetail({ SheetId: found.GiftVoucherId }))
    },
    save: editCoupon,
  }),
  会员类别: editor({
    route: 'pages/pageMember/memberCategoryDetail/memberCategoryDetail',
    options: { Id: 2 },
    mine: ['类别名称', '白金会员', 'Name'],
    theirs: level,
    stored: () => dataOf(getMemberCategoryDetail({ Id: 2 })),
    save: editMemberCategory,
  }),
  会升降的会员类别: editor({
    edition: 'quaden',
    route: 'pages/pageMember/memberCategoryDetail/memberCategoryDetail',
    options: { Id: 2 },
    mine: ['类别名称', '白金会员', 'Name'],
    theirs: {
      ...level,
      IsUpgradeOrDemote: 'Y',
      DemoteCondition: 300,
      IsFirstExemption: 'Y',
    },
    stored: () => dataOf(getMemberCategoryDetail({ Id: 2 })),
    save: editMemberCategory,
  }),
  积分规则: editor({
    route: 'pages/pageMember/pointsRuleDetail/pointsRuleDetail',
    options: { Id: 1 },
    mine: ['子卡开卡对应父卡增加积分', '7', 'CreateChildParentScore'],
    theirs: points as object,
    stored: () => dataOf(getPointsRuleDetail({ Id: 1 })),
    // A stored rule isn't what the service takes. It goes through the form and back, with the same
    // two functions that the page's own module offers.
    save: (rule) => editPointsRule(recordOf(formOf(rule), 1)),
  }),
  充值优惠规则: editor({
    route: 'pages/pageMember/rechargeDiscountRuleDetail/rechargeDiscountRuleDetail',
    options: { Id: 1 },
    mine: ['赠送积分', '7', 'DonateScore'],
    theirs: {
      PayAmount: 44,
      DonateAmount: 33,
      BeginTime: '2026-01-02',
      EndTime: '2099-03-04',
      Status: 0,
      MemberCategoryId: 2,
      BranchList: [{ BranchId: 800_012, BranchName: '城西银泰城旗舰体验店（地下一层）' }],
    },
    stored: () => dataOf(getDiscountRuleDetail({ Id: 1 })),
    // Branches are read as records but saved as ids: a list with branch 800012 is sent as
    // `[800012]`, and a missing list as an empty one.
    save: ({ BranchList, ...rule }) =>
      editDiscountRule({ ...rule, BranchIds: BranchList?.map(({ BranchId }) => BranchId) ?? [] }),
  }),
  用户: editor({
    route: 'pages/pageUser/userAddOrEdit/userAddOrEdit',
    options: { Id: CLERK },
    mine: ['最低折扣%', '77', 'DiscountLimit'],
    theirs: {
      IsCashier: 'Y',
      Status: 'N',
      DeliveryPriceGrant: 7,
      InPriceGrant: 1,
      RoleIdList: [3, 2],
    },
    stored: () => dataOf(getUserDetail({ Id: CLERK })),
    save: editUser,
  }),
  供应商: editor({
    ...supplier,
    mine: ['联系人', '王小燕', 'Contacts'],
    theirs: {
      Type: 3,
      JointRate: 12,
      DeliveryCycle: '9',
      SettlementMethod: 1,
      SettlementCycle: '31',
      AppointPrice: 2,
      Phone: '13900000002',
      Address: '文三路8号',
      Status: 'N',
      AccountStatus: 'N',
      Memo: '周二送货',
    },
  }),
  旧版供应商: editor({
    ...supplier,
    edition: 'rt',
    mine: ['联系人', '王小燕', 'Contacts'],
    theirs: { Phone: '13900000002', Address: '文三路8号', Status: 'N', Memo: '周二送货' },
  }),
  批发客户: editor({
    route: 'pages/pageCustomer/customerDetail/customerDetail',
    options: { Id: 2 },
    opener: '[aria-label=编辑]',
    mine: ['联系人', '王小燕', 'Contacts'],
    theirs: {
      AppointPrice: 3,
      Phone: '13900000002',
      Address: '文三路8号',
      SettlementMethod: 1,
      CreditLine: 700,
      Status: 'N',
      Memo: '周二送货',
    },
    stored: () => findCustomer(2),
    // The service wants the branch beside the customer, so it is taken from the record.
    save: (Customer) => getCreateCustomer({ BranchId: Customer.BranchId, Customer }),
  }),
  款式: editor({
    edition: 'clothing',
    route: 'pages/pageCloth/clothFiles/clothFiles',
    options: { code: 'KS1001' },
    mine: ['零售价', '150', 'SalePrice'],
    // The rate is neither's: half of what the tag says now.
    theirs: {
      LabelPrice: 300,
      SaleRate: 50,
      ColorList: [{ Id: 1, Name: '黑色' }],
      ...coat,
    },
    stored: () => dataOf(getItemStyleByCode({ ItemStyleCode: 'KS1001' })),
    // Reading gives colours and sizes as records, saving takes their ids. The remaining fields
    // pass through the style's own conversions, and the id is added after them.
    save: (style) =>
      editItemStyle({
        ...styleRecord(styleFrom(style)),
        Id: style.Id,
        ItemStyleColors: style.ColorList.map(({ Id }) => Id),
        ItemStyleSizes: style.SizeList.map(({ Id }) => Id),
      }),
  }),
  商户: editor({
    route: 'pages/pageTenant/tenantInfo/tenantInfo',
    mine: ['联系人', '王小燕', 'Contact'],
    theirs: { Phone: '13900000002' },
    stored: () => dataOf(getTenantContact()),
    save: saveTenantContact,
  }),
  付款方式: editor({
    route: 'pages/pageSales/payment/payment',
    opener: '【06】 美团团购券',
    mine: ['名称：', '团购券', 'Name'],
    theirs: { IsOpenCashBox: true, IsOpenScore: false, IsAllowCharge: true },
    // Searches for the code that also stands in the opener's text, and takes the first row.
    async stored() {
      const reply = await getPaymentIndex({ PageIndex: 0, Sort: [], Query: '06' })
      return reply?.rows[0]
    },
    save: (payment) => editPayment({ ...payment, IsEnabled: true, IsShowOpenSwtich: true }),
  }),
}

/**
 * `modal` stands for the answers to dialogs, and `told` gives what the operator has been told so
 * far; the second trial uses both.
 */
const { modal, told } = runScreens({
  'pages/pageCloth/clothFiles/clothFiles': ClothFiles,
  'pages/addCustomerType/addCustomerType': AddCustomerType,
  'pages/pageCustomer/customerDetail/customerDetail': CustomerDetail,
  'pages/pageSupplier/addSupplierType/addSupplierType': AddSupplierType,
  'pages/pageSupplier/supplierDetail/supplierDetail': SupplierDetail,
  'pages/pageUser/userAddOrEdit/userAddOrEdit': UserAddOrEdit,
  'pages/pageGiftCertificate/GiftCertificateAdd/GiftCertificateAdd': GiftCertificateAdd,
  'pages/pageGiftCertificate/GiftCertificateList/GiftCertificateList': GiftCertificateList,
  'pages/pageGoods/goodsApply/goodsApply': GoodsApply,
  'pages/pageGoods/goodsFiles/goodsFiles': GoodsFiles,
  'pages/pageGoods/goodsFilesNew/goodsFilesNew': GoodsFilesNew,
  'pages/pageMarket/editmember/editmember': Editmember,
  'pages/pageMember/memberCategoryDetail/memberCategoryDetail': MemberCategoryDetail,
  'pages/pageMember/pointsRuleDetail/pointsRuleDetail': PointsRuleDetail,
  'pages/pageMember/rechargeDiscountRuleDetail/rechargeDiscountRuleDetail':
    RechargeDiscountRuleDetail,
  'pages/pageSales/payment/payment': Payment,
  'pages/pageSales/posclient/posclientDetail': PosclientDetail,
  'pages/pageTenant/tenantInfo/tenantInfo': TenantInfo,
})

/** Opens an editor, and waits for the field that is changed. */
async function begin({ edition, route, options, opener, mine: [label] }: Opened) {
  // The login comes first, as it sets the edition, and the operator's rights are fetched before
  // the screen opens. Both waits repeat their step until it no longer fails, since the opener and
  // the field appear only when their data has arrived.
  await loggedInBackend(edition)
  await getOperatorGrant()
  open(route, options)
  if (opener) await vi.waitFor(() => tap(opener))
  await vi.waitFor(() => field(label))
  await pause(0)
}
/**
 * Only the label matters for opening. The loose rest of the tuple lets rows of any record type in.
 */
type Opened = Pick<Editor<object>, 'edition' | 'route' | 'options' | 'opener'> & {
  mine: readonly [label: string, ...unknown[]]
}

/**
 * Some editors call their button 保存 and others 确定; what is shown at the moment decides.
 */
const saveButton = () => (shows('保存') ? '保存' : '确定')

/** As who goes back and is asked. */
async function saveByLeaving() {
  // The question appears only after the step back, so its button can't be tapped before the text
  // is there.
  operatorBack()
  await shown('是否要保存')
  return tap('保存')
}

test.each(Object.entries(editors))(
  '%s: a change is put into the record as a colleague has left it',
  async (_, row) => {
    const {
      mine: [label, text, name],
      theirs,
      stored,
      meddle,
    } = row
    // The order counts: the screen loads the record first, and the colleague saves afterwards.
    // What the screen holds is then out of date, and an editor that sent back all it had loaded
    // would undo the colleague's work.
    await begin(row)
    await meddle()
    await enter(label, text)
    // A dialog has no question.
    if (field(label).closest('[role=dialog]')) await tap(saveButton())
    else await saveByLeaving()
    // Saving goes on after the tap has returned, so the record is read again until it fits or time
    // runs out.
    await vi.waitFor(async () => {
      // Spreading turns a missing record into an empty one, which fails the comparison instead of
      // throwing on `now[name]`.
      const now: Record<string, unknown> = { ...(await stored()) }
      expect(now).toMatchObject(theirs)
      // Compared as text, because a field entered as `7` may be stored as a number.
      expect(String(now[name])).toBe(text)
    })
  },
)

test.each(Object.entries(editors))(
  '%s: what was entered by mistake is taken back, even if it was stored without an answer',
  async (_, row) => {
    const {
      mine: [label, text, name],
      stored,
    } = row
    // Dialogs are agreed to, except the one whose button reads 去查看, which would lead away from the
    // editor.
    modal.mockImplementation(async ({ confirmText }) => confirmText !== '去查看')
    await begin(row)
    // What the field shows may differ in form from what is stored, so the text to enter again is
    // taken from the screen.
    const before = field(label).value
    // A missing record, a missing field and null all read as empty text, so a field that was empty
    // at first can be compared too.
    const textNow = async () => String({ ...(await stored()) }[name as never] ?? '')
    const first = await textNow()
    // Set before saving, and tied to the entered text, so that it strikes the request that carries
    // the mistake.
    loseAnswerTo(text)
    await enter(label, text)
    await tap(saveButton())
    await vi.waitUntil(() => told().some((word) => word.includes('网络错误')))
    // Makes sure that the mistake really was stored although the screen reported a network error;
    // otherwise the rest would prove nothing.
    expect(await textNow()).toBe(text)
    // The field now shows again what the editor loaded. One that compared only with that would
    // find nothing changed, skip the save and leave the mistake in the record.
    await enter(label, before)
    await tapAgain(saveButton())
    await vi.waitFor(async () => expect(await textNow()).toBe(first))
    // Saving an existing record twice can't create a second one, so the operator must not be
    // warned of a duplicate.
    expect(told().filter((word) => word.includes('可能会重复'))).toEqual([])
  },
)
