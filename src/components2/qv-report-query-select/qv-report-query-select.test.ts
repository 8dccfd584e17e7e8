import { nextTick } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { TenantType } from '@/common/enums'
import { session } from '@/common/session'
import { showWidget, tap, textsOf } from '../shared/testing'
import {
  businessWaysOf,
  memberDisplay,
  noFilters,
  priceKinds,
  priceRangeFault,
  type ReportFilterResult,
} from './filters'
import QvReportQuerySelect from './qv-report-query-select.vue'

const all = { Id: 0, Name: '全部' }
const wensan = { Id: 5, Name: '文三路店' }
const drinks = { Id: 12, Code: '01', Name: '饮料' }

beforeEach(() => {
  session.tenantType = TenantType.varsen
})

async function show(props: Record<string, unknown>) {
  const onConfirm = vi.fn<(filters: ReportFilterResult) => void>()
  const onReset = vi.fn<(filters: ReportFilterResult) => void>()
  const shown = showWidget(QvReportQuerySelect, { modelValue: true, onConfirm, onReset, ...props })
  await nextTick()
  return { ...shown, onConfirm, onReset }
}

async function type(label: string, text: string) {
  const labels = [...document.querySelectorAll('label')]
  const input = labels.find(({ textContent }) => textContent === label)?.control
  if (!(input instanceof HTMLInputElement)) throw new Error(`No field: ${label}`)
  input.value = text
  input.dispatchEvent(new Event('input'))
  await nextTick()
}

test('the screen gets every condition back; clearing them leaves the branch', async () => {
  const applied = { selectedBranch: wensan, selectedCategory: drinks, selectedBusinessType: drinks }
  const { onConfirm, onReset } = await show({ ...applied, hideNoImage: false })
  await type('商品', '可乐')
  await tap('未上传图片')
  await tap('确定')
  const conditions = { Branch: wensan, Category: drinks, businessType: drinks }
  expect(onConfirm).toHaveBeenCalledExactlyOnceWith({
    ...noFilters(),
    ...conditions,
    itemQuery: '可乐',
    NoImage: true,
  })
  await tap('重置')
  expect(onReset).toHaveBeenCalledExactlyOnceWith({ ...noFilters(), Branch: wensan })
})

test('leaving by the mask drops what the screen holds, and keeps what only the drawer knows', async () => {
  const { props, onConfirm } = await show({ query: '可乐', hideDaysCreated: false })
  await type('商品', '雪碧')
  await type('近', '7')
  await tap('.van-overlay')
  expect(props.modelValue).toBe(false)
  props.modelValue = true
  await nextTick()
  await tap('确定')
  expect(onConfirm.mock.lastCall?.[0]).toMatchObject({ itemQuery: '可乐', DaysCreated: '7' })
})

test('a list that opens in the drawer covers the whole screen, and closes first', async () => {
  const { props, operatorBack } = await show({ hideMeasureFlag: false })
  await tap('.qv-form-picker button')
  expect(textsOf('.van-popup .van-picker-column')).toEqual(['全部普通计重计数'])
  expect(document.querySelector('.van-popup .van-popup')).toBeNull()
  for (const isOpen of [true, false]) {
    operatorBack()
    await nextTick()
    expect(props.modelValue).toBe(isOpen)
  }
})

test('a new value from the screen replaces its own condition alone', async () => {
  const { props, onConfirm } = await show({ selectedBranch: all })
  await type('商品', '可乐')
  props.selectedBranch = wensan
  await nextTick()
  expect(textsOf('.branch .name')).toEqual(['文三路店'])
  await tap('确定')
  expect(onConfirm.mock.lastCall?.[0]).toMatchObject({ Branch: wensan, itemQuery: '可乐' })
})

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

test.each([
  [{ Id: 7, Code: '138', Name: '王小明' }, '138（王小明）'],
  [{ Id: 7, Code: '138', Name: '' }, '138'],
  [{ Id: 7, Name: '王小明' }, '（王小明）'],
  [all, '全部'],
])('the member %j reads %s', (member, text) => {
  expect(memberDisplay(member)).toBe(text)
})

test('only what the tenant may use is on offer', () => {
  expect(businessWaysOf([2, 0]).map(({ Name }) => Name)).toEqual(['全部', '购销', '联营'])
  expect(priceKinds()).toHaveLength(8)
  session.tenantType = TenantType.jn
  expect(priceKinds().map(({ Name }) => Name)).not.toContain('批发价')
})
