import { plainCopy } from '@/platform/plainCopy'
import { closeScreen, open, routeOfPicker, useOptions, useScreen, type Options } from './wxp'

/**
 * Every picker of the app: what it is asked with, and what it answers. A picker's area adds its
 * line where it defines the record:
 *
 *     declare module '@/common/pick' {
 *       interface Pickers {
 *         supplier: { ask: { current?: Vendor }; answer: Vendor }
 *       }
 *     }
 *
 * and names the screen that does it with `picks: 'supplier'` in its `routes.ts`.
 */
// oxlint-disable-next-line typescript/no-empty-interface, typescript/no-empty-object-type
export interface Pickers {}

interface Picker {
  ask: Options
  answer: unknown
}

type Ask<Kind extends keyof Pickers> = Pickers[Kind] extends Picker ? Pickers[Kind]['ask'] : never
type Answer<Kind extends keyof Pickers> = Pickers[Kind] extends Picker
  ? Pickers[Kind]['answer']
  : never

/** Opens the picker and resolves with the operator's choice, or with nothing when they left it. */
export async function pick<Kind extends keyof Pickers>(
  kind: Kind,
  ask: Ask<Kind>,
): Promise<Answer<Kind> | undefined> {
  const route = routeOfPicker(kind)
  if (!route) throw new Error(`No screen picks "${String(kind)}"`)
  return (await open(route, ask).closed) as Answer<Kind> | undefined
}

/** For the picker itself: what it was asked with, and the way to answer and close. */
export function usePicker<Kind extends keyof Pickers>() {
  const screen = useScreen()
  return {
    ask: useOptions<Ask<Kind>>(),
    answer(choice: Answer<Kind>) {
      screen.answer = plainCopy(choice)
      closeScreen(screen)
    },
  }
}
