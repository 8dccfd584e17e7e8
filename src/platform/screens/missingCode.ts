import { MissingCode } from '../code'
import { showModal } from '../dialogs'
import { holdsUnsaved, leave } from './stack'

/** For the second try: loads what was missing at the first, or rejects with the same failure. */
export async function loadMissing(failure: unknown) {
  if (!(failure instanceof MissingCode) || (await hasCome(failure))) return
  await beginAnew()
  throw failure
}

/**
 * For an operator who sees nothing of the failure: says what it is that hasn't come, and resolves
 * with true once it has come after all.
 */
export async function offerRetry(failure: unknown, name: string): Promise<boolean> {
  if (!(failure instanceof MissingCode)) return false
  const question = { content: `${name}加载失败，请检查网络`, confirmText: '重试' }
  while (await showModal(question)) {
    if (await hasCome(failure)) return true
    if (await beginAnew()) return false
  }
  return false
}

const hasCome = ({ load }: MissingCode) =>
  load().then(
    () => true,
    () => false,
  )

/**
 * Some browsers never ask again for a file that once didn't come, and a release may have taken it
 * away. If the server can be reached, only a new start of the app helps then.
 */
async function beginAnew(): Promise<boolean> {
  const page = await fetch('', { method: 'HEAD', cache: 'no-store' }).catch(() => undefined)
  if (!page?.ok) return false
  // Whoever would be asked whether to leave their document must know why.
  const question = { content: '需要重新打开应用才能继续加载', confirmText: '重新打开' }
  if (!holdsUnsaved() || (await showModal(question))) leave(() => location.reload())
  return true
}
