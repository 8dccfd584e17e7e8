import { expect, test } from 'vitest'
import {
  filterByAuthority,
  flattenObject,
  getDefaultMenuList,
  type MenuGroups,
} from '../src/pagebm/authority'
import { requestOperatorGrant } from '../src/services/account'
import { loggedInBackend } from './testing'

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
