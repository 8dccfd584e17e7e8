/*
 * Opens the pickers of categories, brands and groups as other screens do and checks what they
 * answer, what they do with an empty list, and how a new entry is created from within them. The
 * tests share one registration of screens and start from the home page, while each logs in for
 * itself, since the edition decides which back end answers. Failures are staged through the back
 * end's trouble setting.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { goodsOf } from '../../../backend/goods'
import type { Backend } from '../../../backend/server'
import { loggedInBackend, type tenants } from '../../../backend/testing'
import { pick } from '@/common/pick'
import type { Pickers } from '@/common/pickers'
import { relaunch } from '@/common/wxp'
import { confirmMessage, tap, textsOf } from '@/components2/shared/testing'
import { choose, marked, openPicker, showPickers } from '@/kit/picker/testing'
import { dialogState } from '@/platform/browser/dialogs'
import GoodsBrand from '../goodsBrand/goodsBrand.vue'
import GoodsType from '../goodsType/goodsType.vue'
import ClothCategory from '../pageCloth/goodsType/goodsType.vue'
import GoodsGroup from './goodsGroup/goodsGroup.vue'
import GoodsCategory from './goodsType/goodsType.vue'

type Edition = keyof typeof tenants
type Kind = keyof Pickers

let backend: Backend

beforeAll(() => {
  showPickers({
    category: GoodsType,
    brand: GoodsBrand,
    categories: GoodsType,
    brands: GoodsBrand,
    goodsCategory: GoodsCategory,
    goodsGroup: GoodsGroup,
    clothCategory: ClothCategory,
  })
})

beforeEach(() => {
  relaunch('pages/home/home')
})

// Each row holds the edition, the picker, what it is asked with, the taps before 确定 and the
// answer. Answers are compared in part, but arrays must agree in length: [{}, {}] demands two
// entries, whichever they are, and tapping 果汁 and then 全部 must leave 全部 alone.
test.each<[Edition, Kind, ask: object, taps: string[], answer: unknown]>([
  ['varsen', 'category', { showAllItem: true, current: { Id: 0 } }, [], { Id: 0, Name: '全部' }],
  ['varsen', 'category', { current: { Id: '4' } }, [], { Id: 4, Name: '茶饮料' }],
  ['varsen', 'category', { canCheckEveryItem: true }, ['饮料'], { Name: '饮料' }],
  // A category with others below it only opens and closes, and is no answer by default either.
  ['varsen', 'category', {}, ['饮料', '饮料'], { Name: '矿泉水' }],
  ['varsen', 'goodsCategory', {}, ['饮料'], { Name: '饮料' }],
  ['varsen', 'goodsCategory', { canCheckEveryItem: false }, ['饮料', '饮料'], { Name: '矿泉水' }],
  ['rt', 'goodsCategory', {}, ['饮料', '饮料'], { Name: '矿泉水' }],
  ['varsen', 'clothCategory', {}, ['饮料', '饮料', '果汁'], { Name: '果汁' }],
  ['quaden', 'goodsGroup', {}, ['饮料组'], { Name: '饮料组' }],
  ['varsen', 'categories', { showAllItem: true }, ['果汁', '抽纸'], [{}, {}]],
  ['varsen', 'categories', { showAllItem: true }, ['果汁', '全部'], [{ Name: '全部' }]],
  ['varsen', 'brands', { current: [{ Id: 2 }] }, ['果然'], [{ Id: 2 }, { Name: '果然' }]],
])('%s: %s asked with %j, after tapping %j', async (edition, kind, ask, taps, answer) => {
  await loggedInBackend(edition)
  expect(await choose(kind, ask, ...taps, '确定')).toMatchObject(answer as object)
})

const message = () => dialogState.modal?.content

test('a picker of several closes where there is nothing to choose, and one stays for a new entry', async () => {
  backend = await loggedInBackend()
  // The list of brands comes back without its usual content, so there is nothing to choose from.
  backend.trouble = { path: 'GetBrandList', terse: true }
  const several = pick('brands', {})
  await vi.waitUntil(() => message() === '暂无品牌可以选择!')
  await confirmMessage()
  // Closing without a choice answers undefined.
  expect(await several).toBeUndefined()

  // Nobody waits for this answer, as the picker is expected to stay open.
  void pick('brand', {})
  await vi.waitUntil(() => message() === '暂无品牌可以选择!')
  await confirmMessage()
  await tap('+新增')
  expect(textsOf('[role=dialog] .right')).not.toEqual([])
})

async function create(name: string) {
  await tap('+新增')
  const input = document.querySelector<HTMLInputElement>('[role=dialog] input')
  if (!input) throw new Error('Nowhere to type the name')
  input.value = name
  // Setting the value from a script raises no event, so the field's listener has to be told.
  input.dispatchEvent(new Event('input'))
  await tap('[role=dialog] .right')
}

// The third column names the call whose answer is cut short; without it nothing is disturbed.
test.each<[Edition, Kind, terse?: string]>([
  ['varsen', 'category'],
  ['rt', 'category'],
  ['varsen', 'brand'],
  ['rt', 'brand'],
  ['varsen', 'category', 'category/create'],
  ['rt', 'category', 'CreateCategory'],
  ['rt', 'brand', 'CreateBrand'],
])('%s: a new %s is chosen, even if %s says nothing', async (edition, kind, path) => {
  backend = await loggedInBackend(edition)
  backend.trouble = path ? { terse: true, path } : {}
  const { answer } = await openPicker(kind)
  await create('宠物用品')
  await vi.waitUntil(() => marked().includes('宠物用品'))
  // Only an undisturbed new category is expected at the top of the list.
  if (kind === 'category' && !path) expect(textsOf('.list button')[0]).toBe('宠物用品')
  await confirmMessage()
  await tap('.qv-button-wrapper button')
  const { Id, Code } = (await answer) as { Id: number; Code: string }
  // A usable id and a code of digits are required even where the reply to the creation was terse.
  expect([Id > 0, Code]).toEqual([true, expect.stringMatching(/^\d+$/)])

  // The next one to open the picker finds it too.
  await openPicker(kind, { current: { Id, Name: '' } })
  await vi.waitUntil(() => marked().includes('宠物用品'))
})

test.each<[Kind, path: string]>([
  ['category', 'api/v1/category/getcode'],
  ['brand', 'api/v1/brand/getcode'],
])('without a code no %s is created, and neither is one that exists', async (kind, path) => {
  backend = await loggedInBackend()
  await openPicker(kind)
  // Takes the last name in the list as one that exists already.
  const [known = ''] = textsOf('.list button').slice(-1)
  await create(known)
  expect(message()).toContain(`名称[${known}]，请指定其它名称`)
  await confirmMessage()

  // From here on the request for a code fails with status 400, and the creation must stop there.
  backend.trouble = { path, status: 400 }
  await create('宠物用品')
  await vi.waitUntil(() => message()?.includes('400'))
  await confirmMessage()
  // Looks into the back end's own data, as a list on the screen could be out of date.
  const { categories, brands } = goodsOf(backend.world.tenants[0] as never)
  expect([...categories, ...brands].some(({ Name }) => Name === '宠物用品')).toBe(false)
  // The name is still there for another try.
  expect(document.querySelector<HTMLInputElement>('[role=dialog] input')?.value).toBe('宠物用品')
})
