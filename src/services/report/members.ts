import type { Numeric } from '@/common/numberFormat'
import { recordCall } from './query'

interface MemberFigures {
  RealAmount: Numeric
  GiveAmount: Numeric
  ConsumptionAmount: Numeric
  MemberCount: Numeric
  RemainSavingAmount: Numeric
  SavingGiveRemainAmt: Numeric
  MemberScoreTotal: Numeric
}

/** The older back end knows fewer figures, and fewer still of each day. */
export interface MemberAnalysis extends Partial<MemberFigures> {
  DataList?: ({ Date: string } & Partial<MemberFigures>)[]
}

interface OlderDays {
  GiveAmountList?: { Date: string; giveAmount: Numeric }[]
  RealAmountList?: { realAmount: Numeric }[]
  MemberCountList?: { memberCount: Numeric }[]
  ConsumptionAmountList?: { consumptionAmount: Numeric }[]
}

function withDays(record: MemberAnalysis & OlderDays): MemberAnalysis {
  const { GiveAmountList, RealAmountList, MemberCountList, ConsumptionAmountList } = record
  if (!GiveAmountList) return record
  const DataList = GiveAmountList.map(({ Date, giveAmount }, index) => ({
    Date,
    GiveAmount: giveAmount,
    RealAmount: RealAmountList?.[index]?.realAmount,
    ConsumptionAmount: ConsumptionAmountList?.[index]?.consumptionAmount,
    MemberCount: MemberCountList?.[index]?.memberCount,
  }))
  return { ...record, DataList }
}

export const getMemberAnaysis = recordCall<MemberAnalysis>({
  name: '获取会员分析数据',
  key: 'getMemberAnaysis',
  newer: 'api/Report/MemberReport/MemberAnlysis',
  older: 'qvtool/ClientQVTool/QVMember',
  cacheTime: 180,
  answer: withDays,
})
