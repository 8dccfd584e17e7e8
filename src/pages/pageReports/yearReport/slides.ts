/*
 * Turns the figures of one year into the slides of a yearly review. `slidesOf` first derives the
 * sums and curves that slides share, then writes the slides in the order in which they are shown,
 * with `false` in place of those that have nothing to tell, and finally drops the gaps. Two slides
 * depend on more than the figures: the wholesale one needs the `isVarsen` edition, and the one on
 * annual income tells profit and margin only to an operator with the grant for purchase prices.
 */
import {
  Boxes,
  CalendarHeart,
  ClipboardCheck,
  Handshake,
  PiggyBank,
  Sailboat,
  Sparkles,
  Store,
  Sunrise,
  Trophy,
  Truck,
  Users,
  Wallet,
} from '@lucide/vue'
import { isVarsen } from '@/common/edition'
import { amount, money, percent, quantity } from '@/common/numberFormat'
import { session } from '@/common/session'
import type { Slice } from '@/kit/chart/chart'
import type { YearFigures } from '@/services/report'
import { tell, tellLarge, type Slide } from '../components/slides'

/**
 * Stands apart from `slidesOf`, which doesn't include it. It needs nothing but the year, so it can
 * be made before there are any figures.
 */
export const cover = (year: number): Slide => ({
  colour: 'violet',
  icon: Sparkles,
  button: { text: `快看看${year}年都有哪些成就` },
})

/**
 * A whole of 0 gives 0 instead of a division by zero, which would yield NaN or infinity. `percent`
 * expects a value already scaled to a hundred: 5 of 20 is passed on as 25.
 */
const share = (part: number, whole: number) => percent(whole ? (part / whole) * 100 : 0)

/** The months of a year by their two digits; none where nothing happened in any. */
const curve = (name: string, months: Slice[], text = money) =>
  months.some(({ value }) => value !== 0)
    ? [{ name, text, months: months.map((month) => ({ ...month, name: month.name.slice(-2) })) }]
    : []

/** The story of a year. What it had nothing of has no slide. */
export function slidesOf(year: number, figures: YearFigures): Slide[] {
  // `curve` returns a list of one curve or an empty list, so spreading leaves out a measure whose
  // months are all 0. If that happens to all three, `income` is empty and its slide is dropped. A
  // month named "2026-03" would be labelled "03". The deal counts pass `quantity`, as they would
  // otherwise be written as money.
  const income = [
    ...curve('每月收入', figures.MonthIncome),
    ...curve('每月交易笔数', figures.MonthDealNum, quantity),
    ...curve('每月客单', figures.MonthGuest),
  ]
  // The base for the share of abnormal stock: 95 normal and 5 abnormal pieces make 100, and the
  // share is 5%. With no stock at all `share` gives 0.
  const stock = figures.NormalStockQty + figures.AbnormalStockQty
  // The year's total of the members' monthly amounts, 0 for an empty list. It is told as an amount
  // and also measured against `AnnualSales`.
  const memberAmount = figures.MemberDealAmount.reduce((sum, { value }) => sum + value, 0)

  // Conditions come before the slide, so a failed one leaves `false` in the list. Counts and
  // amounts are compared with 0, lists by their length. Six slides have no condition: the
  // greeting, the goods, the stocktaking, the annual income, the members' amounts and the
  // farewell. A year with nothing but zeros and empty lists therefore still gives six slides. A
  // new condition must yield `false` and not 0 or an empty string, since the filter at the end
  // removes nothing else.
  const slides: (Slide | false)[] = [
    {
      colour: 'blue',
      icon: CalendarHeart,
      lines: [
        tell`${figures.TenantName}商户`,
        tell`还记得${figures.RegisterTime}吗?`,
        tell`我们第一次相遇`,
        tell`至今`,
        tellLarge`已经认识${quantity(figures.UseDay)}天了`,
      ],
    },
    figures.MaximumTurnover !== 0 && {
      colour: 'gold',
      icon: Trophy,
      lines: [
        tell`${figures.MaximumTurnoverDate}`,
        tell`你做出了${year}年度最好的营业额`,
        tellLarge`${amount(figures.MaximumTurnover)}元`,
        tell`那天的你累并快乐着`,
        tell`努力终有收获`,
      ],
    },
    {
      colour: 'green',
      icon: Boxes,
      lines: [
        tell`${year}年你一共新建了`,
        tellLarge`${quantity(figures.RegisterGoodNum)}个商品`,
        tell`其中${quantity(figures.MovingGoodNum)}动销占比${share(figures.MovingGoodNum, figures.RegisterGoodNum)}`,
        tell`“二八定律”照进现实`,
        tell`每家店都有属于它的“爆款”`,
      ],
    },
    figures.NewStoreNum !== 0 && {
      colour: 'rose',
      icon: Store,
      lines: [
        tell`${year}年`,
        tellLarge`你新开了${quantity(figures.NewStoreNum)}家门店`,
        tell`生意越做越大`,
        tell`这些都是您辛勤付出的成果`,
      ],
    },
    figures.ClosedStoreNum !== 0 && {
      colour: 'slate',
      icon: Sailboat,
      lines: [
        tellLarge`有${quantity(figures.ClosedStoreNum)}家门店停止营业`,
        tell`放缓脚步，是在调整前进的航向`,
        tell`相信自己是一名优秀的舵手`,
      ],
    },
    {
      colour: 'blue',
      icon: ClipboardCheck,
      lines: [
        tell`一年以来，你一共盘点`,
        tellLarge`${quantity(figures.CheckBatchNoes)}次`,
        tell`还有${amount(figures.stockAmount)}元库存等你销售`,
        tell`其中正常库存商品有${quantity(figures.NormalStockQty)}`,
        tell`异常库存商品有${quantity(figures.AbnormalStockQty)}，占比${share(figures.AbnormalStockQty, stock)}`,
        tell`定期盘点能提高销售效率哦~`,
      ],
    },
    figures.TotalMembership !== 0 && {
      colour: 'rose',
      icon: Users,
      lines: [
        tell`${figures.FirstRegisterMemberDate}`,
        tell`${figures.FirstRegisterMemberName}成为你的第一名会员`,
        tell`现在，你的门店已经拥有`,
        tellLarge`${quantity(figures.TotalMembership)}个“粉丝”`,
        tell`方圆十里有很多店，`,
        tell`但是TA们选择了你。`,
      ],
    },
    figures.MemberSavingQty !== 0 && {
      colour: 'gold',
      icon: PiggyBank,
      lines: [
        tell`截止到${`${year}-12-31`}`,
        tellLarge`已经有${quantity(figures.MemberSavingQty)}个会员储值`,
        tell`总共${amount(figures.AccruingSavingAmount)}元`,
        tell`你的会员都是实力派，你也是！`,
      ],
    },
    figures.MostFrequentCooperation.length > 0 && {
      colour: 'green',
      icon: Truck,
      lines: [
        tell`这一年`,
        tell`你一共与${quantity(figures.RegisterSupplier)}家供应商`,
        tell`建立了合作关系`,
        tell`你在其中${quantity(figures.OccurPurchaseQty)}家采购了货品`,
        tell`总花费${amount(figures.SupplierPurchaseAmount)}元`,
        tell`零售江湖上已有你的一席之地`,
        tell`你合作最频繁的供应商有：`,
      ],
      ranking: figures.MostFrequentCooperation,
    },
    isVarsen() &&
      figures.MostCooperateWholesale.length > 0 && {
        colour: 'violet',
        icon: Handshake,
        lines: [
          tell`一共新增了${quantity(figures.RegisterSupplierQty)}家批发商`,
          tell`其中，有${quantity(figures.OccurWholesaleQty)}家在你这里一共采购了`,
          tell`${amount(figures.OccurWholesaleAmount)}元商品`,
          tell`优秀的人从不缺支持者`,
          tell`最信赖你的都有：`,
        ],
        ranking: figures.MostCooperateWholesale,
      },
    figures.IncomeComposition.length > 0 && {
      colour: 'gold',
      icon: Wallet,
      lines: [
        tell`${year}年`,
        tell`共交易笔数${quantity(figures.AccruingDealQty)}笔，合计`,
        tellLarge`${money(figures.AccruingAmount)}`,
        tell`收入构成`,
      ],
      bars: figures.IncomeComposition,
    },
    {
      colour: 'blue',
      lines: [
        tell`全年总收入${amount(figures.AnnualSales)}元`,
        ...(session.hasInPriceGrant
          ? [
              tell`实现利润${amount(figures.Profit)}元`,
              tell`毛利率${percent(figures.GrossProfitRate)}`,
            ]
          : []),
      ],
      pie: { parts: figures.CategorySales },
      bars: figures.CategorySales,
    },
    income.length > 0 && { colour: 'green', curves: income },
    {
      colour: 'rose',
      lines: [
        tell`全年会员交易金额：${amount(memberAmount)}元`,
        tell`会员交易占比：${share(memberAmount, figures.AnnualSales)}`,
        tell`全年累计增加储值：${amount(figures.AccruingSavingAmount)}元`,
        tell`储值留存金额：${amount(figures.AccruingSavingKeepAmount)}元`,
      ],
      curves: [
        ...curve('会员消费', figures.MemberDealAmount),
        ...curve('会员储值', figures.MemberSavingAmount),
      ],
    },
    {
      colour: 'violet',
      icon: Sunrise,
      lines: [
        tell`${year}`,
        tell`HarluneVelmo见证了你的努力`,
        tellLarge`${year + 1}`,
        tell`新的一年`,
        tell`愿与你共同交出更好的成绩单`,
      ],
    },
  ]
  // Removes exactly the `false` entries and keeps the order of the rest.
  return slides.filter((slide) => slide !== false)
}
