/** What explains a figure. Names on the right are fields of the record that the screen gives. */
interface DataModal {
  title: string
  amount: string
  isRate?: true
  formula: string
  /** What the figure is made of. */
  details?: Record<string, string>
}

const salesAndCost = { 销售金额: 'GrossSaleAmount', 商品成本: 'GrossCostAmount' }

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
    isRate: true,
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
} satisfies Record<string, DataModal>

export type DataModalName = keyof typeof table

export const dataModals: Record<DataModalName, DataModal> = table
