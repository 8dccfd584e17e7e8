/*
 * Runs the favourites against a test backend: how saved names become tiles, and how an edit is
 * begun, changed and saved. setUp logs in, saves a list of names when given one, and hands out one
 * instance along with `use`, which makes another on the same phone. Tests set `backend.trouble` to
 * make requests fail, and compare tiles and draft as strings such as "T7 T3".
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { isAsking } from '@/common/wxp'
import { dialogState } from '@/platform/browser/dialogs'
import { platform, usePlatform } from '@/platform/platform'
import { saveCommonFunctionSetting } from '@/services/account'
import { loggedInBackend } from '../../../backend/testing'
import { useFavourites, type FavouriteKind, type Tile } from './useFavourites'

const menu = Array.from({ length: 60 }, (_, id) => ({ id, name: `T${id}` }))
const kind: FavouriteKind<Tile> = {
  type: 'Function',
  store: 'commonFunc',
  available: () => menu,
  defaults: () => menu.slice(0, 2),
  full: 'full',
}

beforeEach(() => dialogState.modal?.answer(true))

const namesOf = (tiles: Tile[] = []) => tiles.map(({ name }) => name).join(' ')
const tile = (name: string): Tile => ({ name })

/** A phone whose operator has saved these names elsewhere. */
async function setUp(MenuCode = '', more: Partial<FavouriteKind<Tile>> = {}) {
  const backend = await loggedInBackend()
  if (MenuCode) await saveCommonFunctionSetting({ Id: 0, Type: 'Function', MenuCode })
  const saved = vi.fn<() => void>()
  const use = () => useFavourites({ ...kind, ...more }, saved)
  return { backend, saved, use, favourites: use() }
}

// The names come in one comma-separated string: "T7, T3 ,,T5" loses its spaces and its empty part
// and becomes T7, T3, T5. Names that the menu lacks are dropped, and with none left the defaults
// T0 and T1 show.
test.each<[string, string, Partial<FavouriteKind<Tile>>, string]>([
  ['in the order chosen', 'T7, T3 ,,T5', {}, 'T7 T3 T5'],
  ['in the order of the menu', 'T7,T3,T5', { inMenuOrder: true }, 'T3 T5 T7'],
  ['without those that the operator lost', 'T7,gone,T3', {}, 'T7 T3'],
  ['the defaults when none is left', 'gone', {}, 'T0 T1'],
  ['the defaults when nothing was saved', '', {}, 'T0 T1'],
])('show %s', async (_, saved, more, shown) => {
  const { favourites } = await setUp(saved, more)
  await favourites.load()
  expect(namesOf(favourites.tiles.value)).toBe(shown)
})

test('are edited only once they have been read', async () => {
  const { backend, favourites } = await setUp('T7,T3')
  backend.trouble = { status: 404 }
  await favourites.load()
  expect(namesOf(favourites.tiles.value)).toBe('T0 T1')
  await favourites.edit()
  expect(favourites.draft.value).toBeUndefined()
  backend.trouble = {}
  await favourites.edit()
  expect(namesOf(favourites.draft.value)).toBe('T7 T3')
})

test('stay under edit until they are saved, and then show at once on this phone', async () => {
  const { backend, favourites, saved, use } = await setUp('T7,T3')
  await favourites.edit()
  favourites.add(tile('T9'))
  favourites.add(tile('T7'))
  favourites.remove(tile('T3'))
  backend.trouble = { status: 404 }
  await favourites.save()
  expect(namesOf(favourites.draft.value)).toBe('T7 T9')
  expect(saved).not.toHaveBeenCalled()

  backend.trouble = {}
  await vi.waitUntil(() => {
    dialogState.modal?.answer(true)
    return !isAsking.value
  })
  await Promise.all([favourites.save(), favourites.save()])
  expect(favourites.draft.value).toBeUndefined()
  expect(saved).toHaveBeenCalledOnce()
  // A new instance has loaded nothing, so its names come from what the save kept on the phone.
  expect(namesOf(use().tiles.value)).toBe('T7 T9')
})

test('stay as they were saved when an older answer comes late', async () => {
  const { favourites } = await setUp('T7,T3')
  const { http } = platform
  let isHeld = false
  let release = () => {}
  const late = new Promise<void>((resolve) => (release = resolve))
  const send: typeof http.send = async (message) => {
    const answer = await http.send(message)
    isHeld = true
    await late
    return answer
  }
  usePlatform({ http: { ...http, send } })
  const reading = favourites.load()
  // The first read must have its answer, still with T3 in it, before the save below; otherwise it
  // would not be the older one.
  await vi.waitUntil(() => isHeld)
  usePlatform({ http })
  await favourites.edit()
  favourites.remove(tile('T3'))
  await favourites.save()
  // By now `latest` has gone from 1 to 2 for the edit and to 3 for the save, so the read that
  // began as 1 is dropped.
  release()
  await reading
  expect(namesOf(favourites.tiles.value)).toBe('T7')
})

test('are at least one and at most 50', async () => {
  const { backend, favourites } = await setUp()
  await favourites.edit()
  // The draft starts as T0 and T1, which are refused here as duplicates; T2 to T49 fill it to 50,
  // and the last ten are turned away.
  for (const one of menu) favourites.add(one)
  expect(favourites.draft.value).toHaveLength(50)
  for (const one of menu) favourites.remove(one)
  backend.received.length = 0
  await favourites.save()
  expect(backend.received).toEqual([])
})
