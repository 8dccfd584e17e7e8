import { plainCopy } from '@/platform/plainCopy'
import { pickerRoutes, type Choice, type Pickers } from './pickers'
import {
  closeScreen,
  fetchAhead,
  isOpen,
  open,
  screenBelow,
  showMessage,
  useOptions,
  useScreen,
} from './wxp'

type Kind = keyof Pickers

/**
 * Opens the picker and resolves with the operator's choice, or with nothing when they left it or
 * kept to what is chosen already.
 */
export async function pick<K extends Kind>(kind: K, ask: Pickers[K]['ask'] = {}) {
  const answer = await pickAnew(kind, ask)
  const { current } = ask as { current?: Choice | Choice[] }
  return answer && current && isSame(current, answer as Choice | Choice[]) ? undefined : answer
}

/** As `pick`, for whoever acts on the choice: what is chosen already is one, too. */
export function pickAnew<K extends Kind>(kind: K, ask: Pickers[K]['ask'] = {}) {
  const { closed } = open(pickerRoutes[kind], { ...ask, isOffered: true })
  return closed as Promise<Pickers[K]['answer'] | undefined>
}

function isSame(current: Choice | Choice[], answer: Choice | Choice[]) {
  const [before, now] = [[current].flat(), [answer].flat()]
  // "全部" has the id of none.
  const isNamed = before.every(({ Name }) => Name)
  return isNamed && before.map(({ Id }) => Id).join() === now.map(({ Id }) => Id).join()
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
    // What still loaded when the operator left has nobody to go to.
    if (!isOpen(screen)) return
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
