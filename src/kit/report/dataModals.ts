/*
 * Holds the texts that explain the figures of the reports, by name. An entry gives a title, the
 * field with the figure, a formula in words and, for some, the parts that it is made of. A screen
 * picks an entry from `dataModals` and looks the named fields up in its own record, so a field
 * renamed there has to be renamed here too.
 */
import { isQuaden } from '@/common/edition'

/** What explains a figure. Names on the right are fields of the record that the screen gives. */
interface DataModal {
  title: string
  amount: string
  /** It isn't money, and reads as it is given. */
  isPlain?: true
  formula: string
  /** What the figure is made of. */
  details?: Record<string, string>
}

/**
 * Shared by the gross profit and its rate, which are reckoned from the same two figures.
 */
const salesAndCost = { 销售金额: 'GrossSaleAmount', 商品成本: 'GrossCostAmount' }

/**
 * `satisfies` checks the entries but keeps their exact names, from which `DataModalName` is made.
 * An annotation as a `Record<string, DataModal>` would let any string pass as a name.
 */
const table = {
  dataModal1: {
    title: '实收金额',
    amount: 'GMV',
    formula: `实收金额= 销售金额（不包括储值卡/积分付款/优惠券/次卡消费）- 退货金额 + 充值金额（不含充值赠送）- 充值退款
          +（售次卡额-退次卡额）+（项目充值 - 退项目充值）- 抹零`,
    details: {
      销售金额: 'SaleAmount',
      退货金额: 'SaleReturnAmount',
      充值金额: 'SavingAmount',
      充值退款: 'SavingReturnAmount',
      售次卡额: 'TimesCardTotalAmount',
      项目充值: 'MemberServiceAmount',
      退项目充值: 'MemberServiceReturnAmount',
      抹零金额: 'ODDAmount',
    },
  },
  dataModalSale: {
    title: '实销金额',
    amount: 'ActualSaleAmt',
    formula: '实销金额=扣除退货后的净销售额（销售金额 -退货金额）',
    details: { 销售金额: 'Amt', 退货金额: 'TotalReturn' },
  },
  dataModal2: {
    title: '销售金额',
    amount: 'SaleAmt',
    formula: '销售金额=销售金额不含退货',
  },
  dataModalRefund: {
    title: '退货金额',
    amount: 'RefundAmt',
    formula: '退货金额= 退货的金额',
  },
  dataModal4: {
    title: '毛利润',
    amount: 'GrossAmount',
    formula: '毛利润=销售金额-商品成本',
    details: salesAndCost,
  },
  dataModal5: {
    title: '毛利率',
    amount: 'GrossRate',
    isPlain: true,
    formula: '毛利率=（销售金额-商品成本）/销售金额',
    details: salesAndCost,
  },
  dataModalitem: {
    title: '项目充值额',
    amount: 'MemberServiceTotalAmount',
    formula: '项目充值额=项目充值-退项目充值',
    details: { 项目充值: 'MemberServiceAmount', 退项目充值: 'MemberServiceReturnAmount' },
  },
  dataModal7: {
    title: '售次卡额',
    amount: 'cardAmt',
    formula: '售次卡额=销售次卡金额,扣除退次',
  },
  dataModal8: {
    title: '充值金额',
    amount: 'SavingTotalAmount',
    formula: '充值金额= 储值卡充值金额，不包括充值赠送金额，扣除充值退款',
    details: { 储值卡充值金额: 'SavingAmount', 充值退款: 'SavingReturnAmount' },
  },
  memberRecharge: {
    title: '充值金额',
    amount: 'RealAmount',
    // A getter, so that the edition is asked when the text is read and not when the module loads.
    // Copying the entry with a spread would fix the text at that moment.
    get formula() {
      return `充值金额=会员充值金额（${isQuaden() ? '含次卡充值，' : ''}不包括赠送）`
    },
  },
  memberGift: {
    title: '赠送金额',
    amount: 'GiveAmount',
    formula: '赠送金额=充值赠送金额',
  },
  memberSpending: {
    title: '储值卡消费金额',
    amount: 'ConsumptionAmount',
    formula: '储值卡消费金额=会员使用储值卡消费的金额',
  },
  newMembers: {
    title: '新增会员数',
    amount: 'MemberCount',
    isPlain: true,
    formula: '新增会员数=每天新增注册会员数量',
  },
  memberSavings: {
    title: '会员储值余额',
    amount: 'RemainSavingAmount',
    formula: '会员储值余额=会员储值余额的合计数值',
  },
  memberGiftSavings: {
    title: '会员赠送余额',
    amount: 'SavingGiveRemainAmt',
    formula: '会员赠送余额=会员赠送余额的合计数值',
  },
  memberPoints: {
    title: '会员积分合计',
    amount: 'MemberScoreTotal',
    isPlain: true,
    formula: '会员积分合计=门店会员积分的合计数值',
  },
} satisfies Record<string, DataModal>

export type DataModalName = keyof typeof table

/**
 * Widened to `DataModal`, so that `details` and `isPlain` can be read from whichever entry a name
 * picks, including those that lack them.
 */
export const dataModals: Record<DataModalName, DataModal> = table
