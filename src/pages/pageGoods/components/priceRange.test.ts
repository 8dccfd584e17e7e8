/*
 * Checks `priceRangeFault` against a table of ranges and their messages, then what `priceKinds`
 * offers to two tenant types.
 */
import { expect, test } from 'vitest'
import { TenantType } from '@/common/enums'
import { session } from '@/common/session'
import { priceKinds, priceRangeFault } from './priceRange'

// '9' to '10' must pass, which it wouldn't if the amounts were compared as text.
test.each([
  ['', '9', '1', undefined],
  ['1', '', '', undefined],
  ['1', '5', '', '请输入结束值'],
  ['1', '', '5', '请输入起始值'],
  ['1', '一', '5', '起始值必须是有效的数字'],
  ['1', '1,000', '5', '起始值必须是有效的数字'],
  ['1', '-1', '5', '起始值必须大于等于0'],
  ['1', '1', '五', '结束值必须是有效的数字'],
  ['1', '10', '10', '起始值必须小于结束值'],
  ['1', '9', '10', undefined],
  ['1', '1.5元', '2', undefined],
])('price %s from "%s" to "%s": %s', (kind, beginValue, endValue, fault) => {
  expect(priceRangeFault({ type: kind, beginValue, endValue })).toBe(fault)
})

test('only prices that the tenant has are on offer', () => {
  // `priceKinds` is called anew after each change of tenant, as it builds its list per call.
  session.tenantType = TenantType.varsen
  expect(priceKinds()).toHaveLength(8)
  session.tenantType = TenantType.jn
  expect(priceKinds().map(({ Name }) => Name)).not.toContain('批发价')
})
