/*
 * Writes extra barcodes, components and bundles through one call and reads them back, or runs into
 * them, through another. Where both generations have a call, they are mixed within one test, so it
 * passes only if both work on the same data.
 */
import { expect, test } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import {
  addPackageItem,
  addPackageItemNew,
  createItemMultiCode,
  deleteItemMultiCode,
  getItemCodes,
  getItemMultiCodeIndex,
  itemPackageSplitSave,
  queryItemPackageSplitDetail,
  saveItemCodes,
} from './packages'

test('extra barcodes are the same on both back ends', async () => {
  const backend = await loggedInBackend()
  const ItemId = 10
  // Codes the goods already has; their ids are what gets deleted below.
  const before = (await getItemCodes({ ItemId }))?.rows ?? []
  await createItemMultiCode({ ItemId, AddItems: ['6930000000017'] })
  // Passed as the number 10, it must arrive as text, which `withTextId` sees to.
  expect(backend.received.at(-1)?.params.ItemId).toBe('10')
  // A barcode belongs to one goods, so goods 11 can't take it too.
  expect(await createItemMultiCode({ ItemId: 11, AddItems: ['6930000000017'] })).toMatchObject({
    Message: '商品条形码已存在',
  })

  // Taken before the first addition, so ...017 isn't among them and survives next to ...024.
  const DeleteItems = before.map(({ Id }) => Id)
  await saveItemCodes({ ItemId, DeleteItems, AddItems: ['6930000000024'] })
  const after = await getItemMultiCodeIndex({ ItemId })
  expect(after?.rows.map(({ Code }) => Code)).toEqual(['6930000000017', '6930000000024'])
  await deleteItemMultiCode({ ItemId, DeleteItems: after?.rows.map(({ Id }) => Id) ?? [] })
  expect((await getItemCodes({ ItemId }))?.rows).toEqual([])
})

test('a goods is made of what was saved for it', async () => {
  await loggedInBackend()
  const sheetDetails = [{ ItemId: 4, Qty: '2.00', ConversionRetio: '1.0000' }]
  await itemPackageSplitSave({ Id: 3, sheetDetails })
  // The quantity went out as '2.00' and must return as a number; the name was never sent.
  expect((await queryItemPackageSplitDetail({ ItemId: 3 }))?.rows).toMatchObject([
    { ItemId: 4, Name: '清源天然矿泉水柠檬味350ml', Qty: 2 },
  ])
})

test('a bundle has a code of its own', async () => {
  await loggedInBackend()
  const newer = {
    ItemId: 1,
    ParentId: 0,
    ParentItemCode: '6930000000031',
    ParentSalePrice: '20',
    ParentItemName: '矿泉水整箱',
    ParentUnitId: 1,
    Qty: '12',
  } as const
  const older = {
    IsCreate: true,
    IsFatherItem: false,
    Code: newer.ParentItemCode,
    ItemId: 1,
    Name: '矿泉水整箱',
    ShortName: '矿泉水整箱',
    SalePrice: '20',
    Mnemonic: 'KQSZX',
    UnitId: 1,
    UnitName: '瓶',
    Qty: '12',
    VendorId: 0,
  }
  // The newer call must come first: it takes the code that the older one is then refused.
  expect(await addPackageItemNew(newer)).toMatchObject({ Code: 0 })
  expect(await addPackageItem(older)).toMatchObject({ Message: '货号已存在，请重新输入' })
})
