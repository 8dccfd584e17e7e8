import { showModal, topScreen } from './wxp'

const RESULT_UNKNOWN = '提交结果未知，请先查看是否已生效，避免重复提交'

/**
 * Tells the operator that nobody knows whether a change was made. Where the screen exposes
 * `showResults`, it leads there, above what was entered.
 */
export async function tellUnknownResult(title = '') {
  const showResults = topScreen()?.operations.showResults
  const content = RESULT_UNKNOWN
  if (!showResults) await showModal({ title, content, showCancel: false })
  else if (await showModal({ title, content, confirmText: '去查看' })) showResults()
}
