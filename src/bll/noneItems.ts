import { showToast } from '@/common/wxp'

const NOTHING_ASKED = 0
const NOT_ON_FILE = 4

/** A goods search's reply, or the page record in its `Data`. */
interface Found {
  ResultType?: number | null
  Data?: unknown
}

/** Says why a search found nothing. True when the goods is not on file, and so could be created. */
export function handleNoneItemsByType(reply: Found, query = '', toast = true): boolean {
  const type = reply.ResultType ?? (reply.Data as Found | null | undefined)?.ResultType
  const isUnknown = type == null || type === NOT_ON_FILE
  const isNoQuestion = type === NOTHING_ASKED && !query.trim()
  if (toast) showToast(isUnknown || isNoQuestion ? '搜索不到商品' : '商品不在查询范围内', 3000)
  return isUnknown
}
