/*
 * Checks which groups the applications tab lists, and in what order, for different editions,
 * operators and tenants, and when an operator counts as having a grant. Expected titles are joined
 * by spaces, so both order and gaps are compared.
 */
import { expect, test } from 'vitest'
import { settings } from '@/common/config'
import { TenantType } from '@/common/enums'
import { session, type Session } from '@/common/session'
import { loggedInBackend } from '../../../backend/testing'
import { functionGroups, holdsAnyGrant } from './functions'
import { refreshGrant } from './operatorData'

/**
 * The full list in the newer order; cases take a title out together with its space.
 */
const all = '待办 商品 AI 采购 配送 批发 库存 会员 零售 财务 系统'

test.each<[string, keyof typeof TenantType, operator: string, Partial<Session>, titles: string]>([
  ['everything', 'varsen', '1001', {}, all],
  ['no settings for a clerk', 'varsen', '1003', {}, all.replace('零售 ', '')],
  ['the older order', 'rt', '1001', {}, '商品 采购 库存 配送 会员 零售 系统'],
  ['no AI for an app store', 'varsen', '1001', { tenantCode: 'review' }, all.replace('AI ', '')],
  ['only what was bought', 'dalvo', '1001', { isSaleModule: false }, all.replace('会员 ', '')],
])('the applications tab offers %s', async (_, edition, operator, more, titles) => {
  settings.reviewAccounts = ['review']
  // Every case logs in to the same back end; the edition is switched only after the grant has
  // arrived, so just the menu differs.
  await loggedInBackend('varsen', operator)
  await refreshGrant()
  Object.assign(session, { tenantType: TenantType[edition], ...more })
  expect(
    functionGroups()
      .map(({ title }) => title)
      .join(' '),
  ).toBe(titles)
})

test('what is offered to everybody is no grant', () => {
  session.operatorGrant = { Code: 0, Data: null }
  expect(holdsAnyGrant()).toBe(false)
  // Added to the same grant object, so the computed menu must notice a change inside it.
  session.operatorGrant.OpertaorStockList = [{ Id: 4096, Name: '' }]
  expect(holdsAnyGrant()).toBe(true)
})
