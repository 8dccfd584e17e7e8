import { expect, test } from 'vitest'
import { login } from '../src/bll/account'
import {
  filterByAuthority,
  flattenObject,
  getDefaultMenuList,
  type MenuGroups,
} from '../src/pagebm/authority'
import { requestOperatorGrant } from '../src/services/account'
import { getPOSheetDetails, getPOSheetList } from '../src/services/poSheet'
import { approveApplyItem, deleteItemPriceAdjustSheet } from '../src/services/product'
import { deleteUser } from '../src/services/user'
import { loggedInBackend, tenants } from './testing'

const names = (menu: MenuGroups) =>
  flattenObject(menu)
    .filter(({ open }) => open)
    .map(({ name }) => name)

async function missingFor(operator: string) {
  await loggedInBackend('varsen', operator)
  const grant = await requestOperatorGrant({ AppType: 1 })
  const menu = getDefaultMenuList().typeList
  const offered = names(filterByAuthority(menu, grant ?? null))
  return names(menu).filter((name) => !offered.includes(name))
}

test('the owner may do everything, a clerk sees no purchase prices, price changes or settings', async () => {
  expect(await missingFor('1001')).toEqual([])
  expect(await missingFor('1003')).toEqual(
    expect.arrayContaining(['历史采购价', '调价', '成本调价单', '前台销售设置', '用户管理']),
  )
})

test.each([
  ['a clerk changes no users', '1003', () => deleteUser({ ids: [1] }), '您没有该功能的权限'],
  [
    'a clerk changes no prices',
    '1003',
    () => deleteItemPriceAdjustSheet({ Id: 1 }),
    '您没有该功能的权限',
  ],
  [
    'a franchisee approves no goods',
    '1004',
    () => approveApplyItem({ ItemIds: [1] }),
    '新品由总部审核',
  ],
])('%s', async (_, operator, change, message) => {
  await loggedInBackend('varsen', operator)
  expect((await change())?.Message).toBe(message)
})

test('a store sees no documents that it has no part in', async () => {
  const days = { begin: '2020-01-01', end: '2099-12-31' }
  const list = async () =>
    (await getPOSheetList({ ...days, PageIndex: 0, SheetNo: '', Status: -1, BranchId: 0 }))?.rows ??
    []
  await loggedInBackend('varsen', '1001')
  const foreign = (await list()).find(({ BranchName }) => BranchName !== '滨江加盟店')
  await login('1004', 'demo', tenants.varsen)
  expect(new Set((await list()).map(({ BranchName }) => BranchName))).toEqual(
    new Set(['滨江加盟店']),
  )
  await expect(getPOSheetDetails({ SheetId: foreign?.Id ?? 0 })).resolves.toMatchObject({
    Message: '您没有该门店单据的权限',
  })
})
