import { onShow, open } from '@/common/wxp'
import type { OrderConditions } from '@/components/com-order-query/conditions'

/**
 * Loads a list of documents whenever it shows. The function that comes back opens the list's query
 * form, which begins with the given conditions; `take` gets those that were chosen there.
 */
export function useQueryForm(load: () => unknown, take: (chosen: OrderConditions) => void) {
  let answered: Promise<void> | undefined

  async function ask(route: string, conditions: Partial<OrderConditions>) {
    const chosen = (await open(route, conditions).closed) as OrderConditions | undefined
    if (chosen) take(chosen)
  }

  onShow(async () => {
    // The list shows a moment before it has the answer.
    await answered
    await load()
  })

  return (...asked: Parameters<typeof ask>) => void (answered = ask(...asked))
}
