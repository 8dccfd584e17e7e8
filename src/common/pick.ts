import { plainCopy } from '@/platform/plainCopy'
import { pickerRoutes, type Pickers } from './pickers'
import {
  closeScreen,
  fetchAhead,
  open,
  screenBelow,
  showMessage,
  useOptions,
  useScreen,
} from './wxp'

type Kind = keyof Pickers

/** Opens the picker and resolves with the operator's choice, or with nothing when they left it. */
export async function pick<K extends Kind>(kind: K, ask: Pickers[K]['ask'] = {}) {
  const { closed } = open(pickerRoutes[kind], { ...ask, isOffered: true })
  return (await closed) as Pickers[K]['answer'] | undefined
}

/** For a form that has such pickers: their code comes before the operator wants them. */
export function expectPicks(...kinds: Kind[]) {
  void fetchAhead(kinds.map((kind) => pickerRoutes[kind]))
}

/**
 * For the picker itself: what it was asked with, and the ways to answer and close. One that has
 * saved its answer calls `finish`: then nothing is lost where nobody waits any more.
 */
export function usePicker<K extends Kind>() {
  type Answer = Pickers[K]['answer']
  return {
    ask: useOptions<Pickers[K]['ask']>(),
    answer: useAnswer<Answer>(),
    finish: useFinish<Answer>(),
  }
}

/** For a screen that its opener waits for: closes it with this answer. */
export function useAnswer<Answer>() {
  const screen = useScreen()
  const finish = useFinish<Answer>()
  return (answer: Answer) => {
    // A reload of the page has closed whoever asked.
    if (!screenBelow(screen)) return void showMessage('页面已刷新，请返回后重新操作')
    finish(answer)
  }
}

function useFinish<Answer>() {
  const screen = useScreen()
  return (answer: Answer) => {
    screen.answer = plainCopy(answer)
    closeScreen(screen)
  }
}
