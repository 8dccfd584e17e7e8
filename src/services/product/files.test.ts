/*
 * Runs the goods calls against a test back end that each test logs in to first. The tests write
 * through one call and read back through another, handing on the ids that the replies bring, so
 * their steps depend on order. The last one replaces the platform's upload to see what would be
 * sent.
 */
import { expect, test } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { session } from '@/common/session'
import { platform, usePlatform } from '@/platform/platform'
import type { HttpUpload } from '@/platform/services'
import * as product from '.'

/**
 * The price goes out as text, and the search brings it back as the number 18.8.
 */
const tea = { Code: '6970000000012', Name: '蜂蜜柚子茶480g', SalePrice: '18.8' }

/**
 * A missing reply counts as no rows, so an expected match still fails then.
 */
const find = async (Query: string) =>
  (await product.getStockItem({ PageIndex: 0, Query, IsPreciseQuery: true }))?.rows ?? []

test('a goods file can be found by its code once it is saved, until it is eliminated', async () => {
  await loggedInBackend()
  // Shows that the code is free, so the later match must come from the creation.
  expect(await find(tea.Code)).toEqual([])
  const created = await product.createItemInfo(tea)
  const Id = created?.Data?.ItemId ?? 0
  expect(await find(tea.Code)).toMatchObject([{ ItemId: Id, ItemName: tea.Name, SalePrice: 18.8 }])

  const changes = { Name: '蜂蜜柚子茶', IsFresh: true }
  // `changes` comes last so that its name overrides the one in `tea`.
  await product.editItemInfo({ ...tea, Id, ...changes })
  expect((await product.getGoodDetail({ Id }))?.Data).toMatchObject({ Id, ...changes })
  // The goods has another name by now, so it is the code that makes this a duplicate.
  expect(await product.createItemInfo(tea)).toMatchObject({ Code: 1 })

  await product.saveItemStatus({ ItemId: Id, Status: 3 })
  expect(await find(tea.Code)).toEqual([])
  // Elimination hides the goods from the search, but a lookup by code still answers it.
  const { ItemData } = (await product.queryItemDetailByItemCode({ Code: tea.Code })) ?? {}
  expect(ItemData).toMatchObject({ Status: 3, ImagePath: '' })
})

test('the older back end saves new and known goods by one call', async () => {
  const backend = await loggedInBackend('rt')
  const created = await product.getSaveItemInfo({ Item: { ...tea, Id: undefined } })
  // The test never passes this flag; the call's `ask` adds it.
  expect(backend.received[0]?.params.IsJoinTenant).toBe(false)
  // The id from the first save makes this an update. Without one, as above, the goods is new.
  const Item = { ...tea, Id: created?.Data?.ItemId, Name: '柚子茶', vendorId: 3 }
  expect(await product.getSaveItemInfo({ Item })).toMatchObject({ Code: 0, Data: created?.Data })
  // Matching an array also compares its length, so a second goods under this code would fail here.
  expect(await find(tea.Code)).toMatchObject([
    { ItemId: created?.Data?.ItemId, ItemName: '柚子茶' },
  ])
  const { ItemData } = (await product.queryItemDetailByItemCode({ Code: tea.Code })) ?? {}
  expect(ItemData?.VendorId).toBe(3)
})

test('a goods that a branch applied for is there once it is approved', async () => {
  await loggedInBackend()
  // The large page keeps the newest application on it, where `at(-1)` looks for it.
  const query = { PageIndex: 0, PageSize: 10_000, Query: '', BranchId: 0, Sort: [] }
  const pending = () => product.getApplyItemList({ ...query, ApproveStatus: 0 })
  const ItemId = (await product.createApplyItemInfo(tea))?.Data?.ItemId ?? 0
  expect((await pending())?.rows.at(-1)).toMatchObject({ Id: ItemId, Name: tea.Name })
  expect((await product.getApplyItemInfo({ Id: ItemId }))?.Data).toMatchObject({ ImagePath: '' })
  await product.approveApplyItem({ ItemIds: [ItemId] })
  // Without a reply this is undefined, not false, so a failed call can't pass for an empty list.
  expect((await pending())?.rows.some(({ Id }) => Id === ItemId)).toBe(false)
  expect(await find(tea.Code)).toHaveLength(1)
})

test('categories are asked for anew once the stored list is dropped, or has grown', async () => {
  const backend = await loggedInBackend()
  const names = async () => {
    const reply = await product.getQvGoodsCategory(undefined, true)
    return reply?.rows.map(({ Name }) => Name)
  }
  await names()
  await product.removeGetQvGoodsCategory()
  await names()
  const { Data: Code = '' } = (await product.getCategoryCode({ parentId: 0 })) ?? {}
  await product.getCreateCategoryNew({
    Code,
    Name: '宠物用品',
    ParentId: 0,
    DisplayStatus: 1,
    OnlineDispStatus: '0',
    IsSecondSave: false,
  })
  expect(await names()).toContain('宠物用品')
  // One request for each `names()`: the first, the one after dropping the list, and the one after
  // creating a category. An answer from the store would leave fewer.
  expect(backend.received.filter(({ path }) => path.endsWith('QvGoodsCategory'))).toHaveLength(3)
})

test('a picture goes up with the common parameters, always as a goods picture', async () => {
  await loggedInBackend()
  let sent: HttpUpload | undefined
  const upload = (request: HttpUpload) => {
    sent = request
    const answer = Promise.resolve({ status: 200, body: '{"Code":0,"Path":"/goods/1.png"}' })
    return { answer, abort: () => undefined }
  }
  // Only `upload` is replaced; the rest of `http` stays as it was.
  usePlatform({ http: { ...platform.http, upload } })
  // Passes 5 on purpose: the call's own `Type` of 0 must win, as checked below.
  const reply = await product.uploadImage('blob:1', undefined, { Type: 5 })
  expect(reply?.Path).toBe('/goods/1.png')
  // The parameters travel as JSON text in one form field. If nothing was sent, parsing the empty
  // text throws and the test fails.
  const request: unknown = JSON.parse(sent?.fields.request ?? '')
  expect(request).toMatchObject({ Shopid: session.tenantId, Type: 0 })
})
