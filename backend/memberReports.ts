import dayjs from 'dayjs'
import { branchesIn, chance, money } from './figures'
import type { SalesAsk } from './sales'
import { ok, type Area, type Ask } from './server'
import { figuresIn } from './turnoverReports'

/** What members get on top of the savings that they pay in. */
const GIFT = 0.1

function analyse(ask: Ask<SalesAsk>) {
  const { all, days } = figuresIn(ask, (total) => ({
    RealAmount: total('savings'),
    GiveAmount: money(total('savings') * GIFT),
    ConsumptionAmount: total('paidFromSavings'),
    MemberCount: total('newMembers'),
  }))
  /** What there is in the end, of the accounts of all branches that are asked for. */
  const balancesOn = (date: string) => {
    const branches = branchesIn(ask.tenant, Number(ask.params.BranchId ?? 0))
    const savings = branches.reduce((sum, one) => sum + chance(one, dayjs(date), 40) * 900, 0)
    const RemainSavingAmount = money(branches.length * 8650 + savings)
    return {
      RemainSavingAmount,
      SavingGiveRemainAmt: money(RemainSavingAmount * GIFT),
      MemberScoreTotal: Math.round(RemainSavingAmount * 3),
    }
  }
  const DataList = days.map((day) => ({ ...day, ...balancesOn(day.Date) }))
  return { ...all, ...balancesOn(ask.params.EndDate.slice(0, 10)), DataList }
}

function analyseFlat(ask: Ask<SalesAsk>) {
  const { DataList, MemberScoreTotal: _, SavingGiveRemainAmt: __, ...totals } = analyse(ask)
  return ok(null, {
    ...totals,
    GiveAmountList: DataList.map(({ Date, GiveAmount: giveAmount }) => ({ Date, giveAmount })),
    RealAmountList: DataList.map(({ RealAmount: realAmount }) => ({ realAmount })),
    MemberCountList: DataList.map(({ MemberCount: memberCount }) => ({ memberCount })),
    ConsumptionAmountList: DataList.map(({ ConsumptionAmount: consumptionAmount }) => ({
      consumptionAmount,
    })),
  })
}

export const memberReports: Area = {
  calls: {
    'api/Report/MemberReport/MemberAnlysis': (ask) => ok(analyse(ask)),
    'qvtool/ClientQVTool/QVMember': analyseFlat,
  },
}
