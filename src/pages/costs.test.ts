import { expect, test } from 'vitest'
import { goodsOf } from '../../backend/goods'
import { loggedInBackend } from '../../backend/testing'
import { isVarsen } from '@/common/edition'
import { patient, walk } from './testing'

/** What every goods costs here, and whatever else costs or earns something. */
const COST = 7654.32
const isCost = (name: string) => /Cost|Profit|^(Org)?PurcPrice$/.test(name)

/** Few rows, each at that cost. */
const atThatCost = (body: string) =>
  JSON.stringify(
    JSON.parse(body, (name, value: unknown) => {
      if (Array.isArray(value)) return value.slice(0, 3)
      return isCost(name) && Number(value) ? COST : value
    }),
  )

/** Screens that hear of no cost, on any edition with the same back end. */
const ignorant = new Set<string>()

test.each(['varsen', 'quaden', 'rt'] as const)(
  'on %s, hardly a screen tells a clerk what goods cost or earn',
  patient,
  async (edition) => {
    const { world } = await loggedInBackend(edition, '1003')
    const [login] = [...world.logins.values()]
    const { goods } = goodsOf((login as NonNullable<typeof login>).tenant)
    for (const one of goods) one.PurcPrice = COST
    const telling: string[] = []
    let hasHeard = false
    const tell = (body: string) => {
      const told = atThatCost(body)
      hasHeard ||= told.includes(String(COST))
      return told
    }
    await walk(
      tell,
      ({ route, text }) => {
        if (!hasHeard) ignorant.add(route)
        else if (/7,?654\.32/.test(text)) telling.push(route.split('/')[2] ?? '')
        hasHeard = false
      },
      (route) => !isVarsen() || !ignorant.has(route),
    )
    // What others buy it for, what was lost, and what wholesale or all sales have earned.
    expect(telling).toEqual(['cityHot', 'bsQuery', 'categorySales', 'otherml'])
  },
)
