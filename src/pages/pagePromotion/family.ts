import { toNothing } from '@/common/failures'
import { succeeded } from '@/common/succeeded'
import { useKnown } from '@/common/useKnown'
import { useBar, useOptions, type Options } from '@/common/wxp'
import type { SheetFamily } from '@/kit/sheet/family'
import {
  deletePmtSheet,
  editPmtSheet,
  getPmtDetail,
  getPmtList,
  type RangeFlag,
} from '@/services/promotion'
import { kindOf, type PromotionKind } from './kinds'
import {
  asKnown,
  planOf,
  promotionOf,
  promotionOnto,
  type PartGoods,
  type Promotion,
  type PromotionPart,
} from './promotion'

const route = (screen: string) => `pages/pagePromotion/${screen}/${screen}`

export const routes = {
  list: route('promotionCenterSheet'),
  query: route('promotionCenterSheetQuery'),
  form: route('promotionCenterSheetAdd'),
  part: route('promotionCenterSheetDiscount'),
  goods: route('promotionCenterSheetCommit'),
  detail: route('promotionCenterSheetDetail'),
  success: route('promotionCenterSheetSuccess'),
}

/** The kind of promotion that this screen is about, which gives it its title. */
export function useKind(): PromotionKind {
  const kind = kindOf(useOptions<{ ruleNo: string }>().ruleNo)
  useBar().title = kind.Name
  return kind
}

/** The promotions of a kind, as lists know them. */
export function promotionsOf({
  RuleNo,
  Name,
}: PromotionKind): Pick<SheetFamily, 'name' | 'routes' | 'points' | 'list' | 'success'> {
  return {
    name: `${Name}促销单`,
    routes: {
      query: `${routes.query}?ruleNo=${RuleNo}`,
      form: `${routes.form}?ruleNo=${RuleNo}`,
      detail: `${routes.detail}?ruleNo=${RuleNo}`,
    },
    points: {
      list: `${Name}单据列表`,
      query: `${Name}单据查询条件`,
      success: `${Name}单据成功页`,
    },
    list: {
      load: (query) => getPmtList({ ...query, RuleNo }),
      remove: ({ Id }) => deletePmtSheet({ Ids: [Id] }),
      query: () => ({ hasStopStatus: true }),
    },
    success: {
      title: '提交成功',
      facts: ({ BranchName }) => [{ label: '生效门店', value: BranchName }],
      ways: ['detail', 'again'],
    },
  }
}

export async function loadPromotion(Id: number): Promise<Promotion | undefined> {
  const reply = await getPmtDetail({ Id })
  return succeeded(reply, '请求单据数据失败') && reply.Data ? promotionOf(reply.Data) : undefined
}

/** What the editor of a part is opened with. It answers with the part. */
export interface PartOptions extends Options {
  ruleNo: string
  range: RangeFlag
  part: PromotionPart
  /** Only its goods can be changed, all of which don't take part. */
  isExclusion?: true
}

/** What the editor of goods is opened with: a new promotion, or a stored one. */
export interface LinesOptions extends Options {
  ruleNo: string
  promotion?: Promotion
  sheetId?: number
}

/** What it is opened with to pick goods, perhaps of one category, brand or supplier. */
export interface GoodsOptions extends Options {
  ruleNo: string
  picks: true
  ParentCode?: string
  ParentType?: number
}

export type PickedGoods = PartGoods[]

/**
 * What the back end may hold of a promotion while it is edited. It counts the changes, and refuses
 * whoever hasn't seen the last one.
 */
export function useKnownPromotion(begun: Promotion) {
  const known = useKnown([begun])
  return {
    lastRead: () => known.states[0] ?? begun,
    isUnsure: known.isUnsure,
    send: (promotion: Promotion) => known.send(promotion, () => editPmtSheet(planOf(promotion))),
    /** The promotion as it is now, with what was entered. Nothing where that can't be had. */
    async catchUp(entered: Promotion): Promise<Promotion | undefined> {
      const now = await loadPromotion(entered.Id).catch(toNothing)
      if (!now) return undefined
      return known.takeOver(asKnown(now, known.states, entered), entered, promotionOnto)
    },
  }
}
