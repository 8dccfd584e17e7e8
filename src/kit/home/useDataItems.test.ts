/*
 * Checks how many items each module shows, by edition, by whether the list is expanded, and by
 * what the operator has chosen. Counts stand for the modules in order, so a module that is left
 * out shortens the list.
 */
import { beforeEach, expect, test } from 'vitest'
import { nextTick } from 'vue'
import { TenantType } from '@/common/enums'
import { resetSession, session } from '@/common/session'
import { useDataItems } from './useDataItems'

beforeEach(() => {
  localStorage.clear()
  resetSession()
  Object.assign(session, { tenantId: 1, operatorId: 2, tenantType: TenantType.varsen })
})

const countsOf = ({ modules }: ReturnType<typeof useDataItems>) =>
  modules.value.map(({ items }) => items.length)

// The first module has six items, two of which need statistics: hence 4 in the editions without
// them.
test.each([
  ['varsen', [6], [6, 5, 4]],
  ['jn', [6], [6, 5]],
  // The back end of these has no other figures.
  ['rt', [4], [4]],
  ['pb', [4], [4]],
  ['dalvo', [4], [4]],
] as const)('%s shows %j items at first, %j in all', (edition, first, all) => {
  session.tenantType = TenantType[edition]
  const items = useDataItems()
  expect(countsOf(items)).toEqual(first)
  expect(items.canExpand.value).toBe(all.length > 1)
  items.isExpanded.value = true
  expect(countsOf(items)).toEqual(all)
})

test('each operator keeps a choice of their own', async () => {
  const items = useDataItems()
  items.edit()
  // Hides the whole first module, while the next line brings back one item that is hidden at
  // first. That gives [0, 1]: the first module stays though empty, and wholesale drops out.
  for (const { valueKey } of items.modules.value[0]?.items ?? []) items.toggle(valueKey)
  items.toggle('MemberTraffic')
  expect(countsOf(items)).toEqual([6, 5, 4])
  items.save()
  expect(countsOf(items)).toEqual([0, 1])

  session.operatorId = 3
  // The list in use follows the change of operator only after a tick.
  await nextTick()
  expect(countsOf(items)).toEqual([6])
  session.operatorId = 2
  expect(countsOf(useDataItems())).toEqual([0, 1])
})
