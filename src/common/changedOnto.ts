import { shallowReactive } from 'vue'
import { toNothing } from './failures'
import type { ResponseEnvelope } from './records'

/** Fields that make sense only together, such as a quantity and its package. */
export type Together<T> = readonly (readonly (keyof T)[])[]

/** The fields of a record that were changed `here` since it was `opened`. */
export function changedFields<T extends object>(here: T, opened: T): (keyof T)[] {
  const fields = Object.keys({ ...opened, ...here }) as (keyof T)[]
  return fields.filter((field) => textOf(here[field]) !== textOf(opened[field]))
}

/** These fields, and all that stands `together` with one of them. */
export const withTogether = <T>(fields: (keyof T)[], together: Together<T>) => [
  ...fields,
  ...together.filter((group) => group.some((field) => fields.includes(field))).flat(),
]

/**
 * A record as it is stored `now`, with what was changed `here` since it was `opened`. Whatever both
 * have changed is as it was entered here, and so is all that stands `together` with it.
 */
export function changedOnto<T extends object>(
  now: T,
  here: T,
  opened: T,
  together: Together<T> = [],
): T {
  const fields = withTogether(changedFields(here, opened), together)
  return { ...now, ...Object.fromEntries(fields.map((field) => [field, here[field]])) }
}

/** A record as it is `now`, with what was entered `here` since it `was` otherwise. */
export type Onto<State> = (now: State, here: State, was: State) => State

/**
 * Like `changedOnto`, for groups whose first field ties the others: where it is the same in both records,
 * each of them stands for itself.
 */
export const tiedOnto =
  <T extends object>(groups: Together<T>): Onto<T> =>
  (now, here, was) => {
    const isTied = ([tie]: readonly (keyof T)[]) =>
      tie !== undefined && textOf(now[tie]) !== textOf(here[tie])
    return changedOnto(now, here, was, groups.filter(isTied))
  }

/**
 * What the back end may hold of a record: the state in which it was last read, and the one in which it
 * was sent since, if nobody heard the answer. What differs from either was entered here. What is
 * stored and equals neither is somebody else's. While there are two, whoever saves reads first.
 */
export function useKnown<State>(onto: Onto<State>, begun: State[]) {
  const known = shallowReactive({
    /** Plain data, so that a draft can keep it. */
    states: begun,
    isUnsure: () => known.states.length > 1,
    /** Unless it is refused, it may have been stored: whoever knows that it was says so by `settle`. */
    async send<Reply extends ResponseEnvelope>(
      state: State,
      sending: () => Promise<Reply | undefined>,
    ) {
      // The phone may end the app before the answer comes.
      known.states = [...known.states, state]
      const reply = await sending().catch(toNothing)
      if (reply && reply.Code !== 0) known.states = known.states.filter((one) => one !== state)
      return reply
    },
    /** What is stored `now`, with all that was entered `here`. */
    merge: (now: State, here: State, states = known.states) =>
      states.reduce((is, was) => onto(is, here, was), now),
    /** This is surely stored. */
    settle: (stored: State) => void (known.states = [stored]),
  })
  return known
}

/** Alike for a number and what was typed, and for an absent field and an empty one. */
const textOf = (value: unknown) =>
  value && typeof value === 'object' ? JSON.stringify(value) : String(value ?? '')
