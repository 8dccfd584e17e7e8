/*
 * Drives the category and brand filter through its exposed show and close, with a test backend
 * supplying the tree. The component asks for its data once mounted, so tests wait for that request
 * or for the headings before they tap. Confirming hands over category and brand ids, which are
 * compared with those in the backend's own data. Failed requests are provoked through the
 * backend's trouble setting, and the dialog they raise has to be answered.
 */
import { h, nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { goodsOf } from '../../../backend/goods'
import { loggedInBackend } from '../../../backend/testing'
import type { Backend } from '../../../backend/server'
import type { Tenant } from '../../../backend/world'
import { showWidget, tap, textsOf } from '@/components2/shared/testing'
import { session } from '@/common/session'
import { dialogState } from '@/platform/browser/dialogs'
import ComProductTree from './com-product-tree.vue'

const PATH = 'qvtool/ClientQVTool/GetProductTreeList'

/**
 * Mounts the filter, keeps its instance through a function ref and shows it once the backend has
 * received the request. The answer may still be on its way when this returns.
 */
async function open(backend: Backend, props = {}) {
  const onOkEvent = vi.fn()
  let filter: unknown
  showWidget(() => h(ComProductTree, { ...props, onOkEvent, ref: (it) => (filter = it) }))
  await vi.waitUntil(() => backend.received.some(({ path }) => path === PATH))
  ;(filter as InstanceType<typeof ComProductTree>).show()
  await nextTick()
  return onOkEvent
}

const filterOf = (categoryIds: unknown[], brandIds: unknown[]) => ({
  detail: { currentType: { categoryIds, brandIds } },
})

// Each row gives the taps, then the categories and brands expected. In the first, the button under
// 食品 replaces 饮料, which lies below it, while 洗护 stays; the brands come back in the order shown,
// not tapped.
test.each([
  [
    'one entry below each category, and any number of brands, in the order shown',
    ['牧歌', '清源', '洗护', '饮料', '[aria-label=食品] button'],
    ['食品', '洗护'],
    ['清源', '牧歌'],
  ],
  ['a second tap takes back', ['饮料', '清源', '饮料', '清源'], [], []],
  ['a reset takes back all', ['饮料', '清源', '重置'], [], []],
])('%s', async (_, taps, categories, brands) => {
  const backend = await loggedInBackend()
  const world = goodsOf(backend.world.tenants[0] as Tenant)
  const onOkEvent = await open(backend)
  // The brand heading is there even without data, so a second heading means the tree has arrived.
  await vi.waitUntil(() => textsOf('h3').length > 1)
  for (const text of taps) await tap(text)
  await tap('确定')
  // Names are turned into ids from the backend's data, in the order expected.
  const idsOf = (list: { Id: number; Name: string }[], names: string[]) =>
    names.map((name) => list.find(({ Name }) => Name === name)?.Id)
  expect(onOkEvent).toHaveBeenCalledExactlyOnceWith(
    filterOf(idsOf(world.categories, categories), idsOf(world.brands, brands)),
  )
})

test('ticks that were not confirmed are gone the next time', async () => {
  const backend = await loggedInBackend()
  let filter: unknown
  showWidget(() => h(ComProductTree, { ref: (it) => (filter = it) }))
  const panel = () => filter as InstanceType<typeof ComProductTree>
  await vi.waitUntil(() => backend.received.some(({ path }) => path === PATH))
  panel().show()
  await vi.waitUntil(() => textsOf('h3').length > 1)
  const ticked = () => textsOf('[aria-pressed=true]')
  await tap('饮料')
  await tap('确定')
  // 饮料 was confirmed. Neither an added brand nor a reset may outlast a close without confirming,
  // so each round starts from 饮料 alone.
  for (const text of ['清源', '重置']) {
    panel().show()
    await nextTick()
    expect(ticked()).toEqual(['饮料'])
    await tap(text)
    panel().close()
    await nextTick()
  }
  panel().show()
  await nextTick()
  expect(ticked()).toEqual(['饮料'])
})

test('without an answer there is nothing to pick, and all goods are asked for', async () => {
  const backend = await loggedInBackend()
  Object.assign(session, { toTenantId: 90001, toBranchId: 900010 })
  backend.trouble = { path: PATH, status: 400 }
  const onOkEvent = await open(backend, { isTag1: false, isCategoryDataGrants: false })
  await vi.waitUntil(() => dialogState.modal)
  dialogState.modal?.answer(true)
  // The data grant prop and the chosen tenant and branch from the session must reach the request.
  expect(backend.received.at(-1)?.params).toMatchObject({
    IsCategoryDataGrants: false,
    SelectTenantId: 90001,
    SelectBranchId: 900010,
  })
  expect(textsOf('h3')).toEqual(['品牌'])
  await tap('确定')
  expect(onOkEvent).toHaveBeenCalledExactlyOnceWith(filterOf([], []))
})

test('what did not come is asked for again when the panel opens', async () => {
  const backend = await loggedInBackend()
  backend.trouble = { path: PATH, status: 400 }
  let filter: unknown
  showWidget(() => h(ComProductTree, { ref: (it) => (filter = it) }))
  await vi.waitUntil(() => dialogState.modal)
  dialogState.modal?.answer(true)
  backend.trouble = {}
  // waitUntil runs this again and again, so the panel is shown repeatedly until the new answer
  // brings the category headings.
  await vi.waitUntil(() => {
    ;(filter as InstanceType<typeof ComProductTree>).show()
    return textsOf('h3').length > 1
  })
})
