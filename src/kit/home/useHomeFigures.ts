/*
 * Loads the report for a branch and a period and turns it into the texts of the home screen.
 * getReportData brings the period up to date, clears figures that no longer fit and puts the reply
 * in `data`, while askFigures picks one of two requests. Masking happens in `figure` at each read,
 * so a change of rights or of the eye needs no new load.
 */
import { computed, ref, shallowRef } from 'vue'
import { CacheType } from '@/common/enums'
import { toNothing } from '@/common/failures'
import { behindScreen, quietly } from '@/common/http'
import { getCacheSycn, setCacheSycn } from '@/common/newCache'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { noteLoaded } from '@/common/wxp'
import {
  getReportHome,
  getReportHomeAndSet,
  type HomeReport,
  type HomeStatistics,
} from '@/services/report'
import { getDate } from '@/utils/date'
import { asOfNow, END_OF_DAY, periodNamed, periodNow, type OriginDate } from '@/utils/periods'
import { hasStatistics, readFigure, type Figure, type FigureName } from './figures'
import { isFlag, useOperatorChoice } from '@/kit/useOperatorChoice'

type HomeData = HomeReport | HomeStatistics

/**
 * Shown as "***" to an operator without session.hasInPriceGrant, and then without a change.
 */
const needInPriceGrant = new Set<FigureName>([
  'GrossAmount',
  'GrossRate',
  'DalvoGMV',
  'ProfitAmount',
])

/** The business of a branch over some days, today at first. `branchId` gives 0 for all branches. */
export function useHomeFigures(branchId: () => number) {
  const originDate = ref<OriginDate>(periodNow('today'))
  const data = shallowRef<HomeData>()
  // Compared with false, so a phone that has stored nothing starts with the eye open.
  const eyeOpen = ref(getCacheSycn<boolean>('canSeeReport', CacheType.system) !== false)
  const showTrend = useOperatorChoice('workplaceShowTrend', false, isFlag)
  let shown = ''
  /** The day on which the figures that show were asked for. */
  let askedOn = getDate()
  // Number of the newest load; an answer that finds a higher one here is discarded.
  let latest = 0
  let ahead: Promise<unknown> | undefined

  /** Asks while the rights are still unknown. The answer is stored, and shows with `getReportData`. */
  function askAhead() {
    const ask = () => askFigures(branchId(), originDate.value, true)
    ahead = quietly(ask).catch(toNothing)
  }

  async function getReportData(useCache = true) {
    const own = ++latest
    const today = getDate()
    originDate.value = asOfNow(originDate.value)
    const asked = JSON.stringify([branchId(), originDate.value])
    // Another branch's figures, or another day's, would pass for these.
    if (asked !== shown) data.value = undefined
    shown = asked
    // Lets an early request finish first, so that its stored answer can serve this load. Its
    // failure has been caught already and cannot end this one.
    await ahead
    const ask = () => askFigures(branchId(), originDate.value, useCache)
    const reply = await behindScreen(ask).catch(toNothing)
    // Stands before noteLoaded and the error toast, so an overtaken load triggers neither.
    if (own !== latest) return
    noteLoaded()
    if (!succeeded(reply, '数据加载失败')) return
    data.value = reply.Data
    // The day on which the request began: asked for at 23:59 and answered after midnight, the
    // figures still count as the earlier day's.
    askedOn = today
  }

  /** As the operator may see it now. */
  function figure(name: FigureName): Figure {
    const { text, change } = data.value ? readFigure(name, data.value) : { text: '--' }
    const isSecret = needInPriceGrant.has(name) && !session.hasInPriceGrant
    const isCompared = showTrend.value && periodNamed(originDate.value.rangeName) && !isSecret
    return {
      text: isSecret || !eyeOpen.value ? '***' : text,
      change: isCompared ? change : undefined,
    }
  }

  return {
    originDate,
    /** As `onAnotherDay` wants to know it. */
    period: () => ({ days: originDate.value, askedOn }),
    /** The figures are complete up to here. */
    operDate: computed(() => data.value?.OperDate ?? ''),
    eyeOpen,
    showTrend,
    figure,
    askAhead,
    getReportData,
    dateChange(range: OriginDate) {
      originDate.value = range
      return getReportData()
    },
    toggleEye() {
      eyeOpen.value = !eyeOpen.value
      setCacheSycn({ id: 'canSeeReport', type: CacheType.system, value: eyeOpen.value })
    },
  }
}

export type HomeFigures = ReturnType<typeof useHomeFigures>

function askFigures(
  BranchId: number,
  { startDate, endDate, rangeName }: OriginDate,
  useCache: boolean,
): Promise<ResponseEnvelope<HomeData> | undefined> {
  // For "2026-10-25" this gives "2026-10-25 23:59:59.997", so the last day counts to its end.
  const EndDate = endDate + END_OF_DAY
  if (!hasStatistics()) return getReportHome({ BranchId, StartDate: startDate, EndDate }, useCache)
  // "今天" is sent as "today"; a range without a known name, such as two dates, is sent with an
  // empty type.
  const DateType = periodNamed(rangeName) ?? ''
  return getReportHomeAndSet({ BranchId, DateType, BeginDate: startDate, EndDate }, useCache)
}
