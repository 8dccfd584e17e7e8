import { shallowReactive } from 'vue'
import { deepClone } from './copy'
import { toNothing } from './failures'
import type { ResponseEnvelope } from './records'

/** A record as it is `now`, with what was entered `here` since it `was` otherwise. */
type Onto<State> = (now: State, here: State, was: State) => State

/**
 * What the back end may hold of a record: the state in which it was last read, and the one in which it
 * was sent since, if nobody heard the answer. What differs from either was entered here. What is
 * stored and equals neither is somebody else's. While there are two, whoever saves reads first.
 *
 * It keeps copies, which nothing that is entered can change.
 */
export function useKnown<State extends object>(begun: State[]) {
  const known = shallowReactive({
    /** Plain data, so that a draft can keep it. */
    states: deepClone(begun),
    isUnsure: () => known.states.length > 1,
    /** Unless it is refused, it may have been stored: whoever knows that it was says so by `settle`. */
    async send<Reply extends ResponseEnvelope>(
      state: State,
      sending: () => Promise<Reply | undefined>,
    ) {
      const sent = deepClone(state)
      // The phone may end the app before the answer comes.
      known.states = [...known.states, sent]
      const reply = await sending().catch(toNothing)
      if (reply && reply.Code !== 0) known.states = known.states.filter((one) => one !== sent)
      return reply
    },
    /** This is surely stored. */
    settle: (stored: State) => void (known.states = [deepClone(stored)]),
    /** Goes on with what is stored `now`, and answers with that and all that was entered `here`. */
    takeOver(now: State, here: State, onto: Onto<State>): State {
      const merged = known.states.reduce((is, was) => onto(is, here, was), now)
      known.settle(now)
      return merged
    },
  })
  return known
}
