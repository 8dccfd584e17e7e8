import { log } from './log'
import { TransportError } from './wxp'

/** Those of the moment, of which the operator has not heard yet. */
const untold = new Set<{ reason: string }>()

/** Tells of a failure by a dialog, unless the screen shows it at once in place of its content. */
export function tellFailure(reason: string, tell: () => unknown) {
  const failure = { reason }
  untold.add(failure)
  setTimeout(() => untold.delete(failure) && tell())
}

/** For whatever shows a failure on the screen: why it came to that. */
export function takeReason(): string {
  const [failure] = untold
  untold.clear()
  return failure?.reason ?? ''
}

/**
 * For whoever goes on without an answer: `getOrders(ask).catch(toNothing)`. The operator has heard of a
 * failed request; whatever else has failed is a slip in the code, and is logged.
 */
export function toNothing(error: unknown): undefined {
  if (!(error instanceof TransportError)) log.error(error instanceof Error ? error.stack : error)
}
