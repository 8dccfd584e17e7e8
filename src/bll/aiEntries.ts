import { toNothing } from '@/common/failures'
import type { ResponseEnvelope } from '@/common/records'
import { session } from '@/common/session'
import { toWebView } from '@/common/ways'
import { open, showLoading, showMessage, topScreen } from '@/common/wxp'
import { filterByAuthority, flattenObject, getDefaultMenuList } from '@/pagebm/authority'
import { getAICustomerWebUrl, getAIWebUrl } from '@/services/ai'
import { getRouterByVoice, getRouterByVoiceFile } from '@/services/ocr'

const ADVISED_REPORTS = [
  '营业分析',
  '门店分析',
  '商品排行',
  '类别销售',
  '商品毛利',
  '时段销售',
  '客户收款',
]
const SPOKEN_REPORTS = ['客户收款']

/** Opens the AI adviser, who leads to the operator's functions. */
export function handleAIAdviser() {
  const functions = functionsWith(ADVISED_REPORTS).map(({ path, name, routeType }) => ({
    path,
    name,
    routeType,
  }))
  return openPage('AI管家', getAIWebUrl({ FunctionList: JSON.stringify(functions) }), {
    consultant: session.hasAiAdviserGrant ? 1 : 0,
  })
}

export function handleAICustomer() {
  return openPage('AI客服', getAICustomerWebUrl())
}

/** Has the AI adviser explain a report; `queryParmas` is what the report was asked with. */
export function handleAIReport({
  queryParmas,
  ReportName,
}: {
  queryParmas: object
  ReportName: string
}) {
  const { tenantId, tenantType, branchId: BranchId, operatorId: OperatorId } = session
  return openPage('AI管家', getAIWebUrl({}), {
    TenantId: tenantId,
    TenantType: tenantType,
    ReportName,
    QueryParameter: JSON.stringify({ Shopid: tenantId, BranchId, OperatorId, ...queryParmas }),
  })
}

/** Opens the function that a command asks for: a text, or else the path of a recording. */
export async function handleAIRoute(input: string, isText = false) {
  const release = showLoading('请稍等...')
  const reply = await (isText ? askByText(input) : askByVoice(input)).finally(release)
  if (!reply) return
  const routeType = reply.Data?.routeType
  if (!routeType) return handleAIAdviser()
  const path = functionsWith(SPOKEN_REPORTS).find((entry) => entry.routeType === routeType)?.path
  if (path) open(path)
  else void showMessage('暂不支持！')
}

/** What the operator may open in this edition; of the reports, only these. */
function functionsWith(reports: string[]) {
  const menu = filterByAuthority(getDefaultMenuList().typeList, session.operatorGrant)
  return flattenObject(menu).filter(
    ({ name, path, useType }) =>
      path &&
      name !== '报表' &&
      useType.includes(Number(session.tenantType)) &&
      (!path.includes('pageReports/') || reports.includes(name)),
  )
}

type RouteReply = ResponseEnvelope<{ routeType?: number } | null>

// Wherever a request fails, the request layer has told the operator; only uploads keep silent.

function askByText(SpeechText: string): Promise<RouteReply | undefined> {
  return getRouterByVoice({ SpeechText }).catch(toNothing)
}

async function askByVoice(filePath: string): Promise<RouteReply | undefined> {
  try {
    const reply = await getRouterByVoiceFile(filePath)
    return reply && (JSON.parse(reply.data) as RouteReply)
  } catch {
    void showMessage('请求失败，请重试！')
    return undefined
  }
}

async function openPage(
  title: string,
  asked: Promise<ResponseEnvelope<string> | undefined>,
  more?: Record<string, unknown>,
) {
  const asker = topScreen()
  const reply = await asked.catch(toNothing)
  if (!reply || topScreen() !== asker) return
  const { Code, Data: address, Message } = reply
  if (Code === 0 && address) toWebView({ url: withQuery(address, more), title })
  else void showMessage(Message || '对不起，您无权限使用该功能')
}

/** At the very end, since these pages may have their own query behind a "#". */
function withQuery(address: string, more: Record<string, unknown> = {}): string {
  const query = Object.entries(more).map(
    ([name, value]) => `${name}=${encodeURIComponent(String(value))}`,
  )
  if (query.length === 0) return address
  return `${address}${address.includes('?') ? '&' : '?'}${query.join('&')}`
}
