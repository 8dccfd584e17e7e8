/*
 * Turns switches on the settings screen and checks what the session makes of them, also after
 * another operator of the tenant logs in. It also counts the switches that editions and operators
 * get to see.
 */
import { nextTick } from 'vue'
import { expect, test } from 'vitest'
import { loggedInBackend, tenants } from '../../../backend/testing'
import { login } from '@/bll/account'
import { getSessionConfig } from '@/bll/scan'
import { session } from '@/common/session'
import { textsOf } from '@/components2/shared/testing'
import { showScreen } from '@/kit/home/testing'
import SystemSet from './systemSet.vue'

/**
 * Takes the first row that contains the label, so a label must not be part of an earlier row's
 * text.
 */
const switchOf = (label: string) =>
  [...document.querySelectorAll('.qv-form-row')]
    .find((row) => row.textContent.includes(label))
    ?.querySelector<HTMLElement>('[role=switch]')
/**
 * A switch that isn't there counts as off, too.
 */
const isOn = (label: string) => switchOf(label)?.getAttribute('aria-checked') === 'true'

async function turn(label: string) {
  switchOf(label)?.click()
  await nextTick()
}

test('choices hold for the next login; pictures for their operator alone', async () => {
  await loggedInBackend()
  showScreen(SystemSet)
  expect([isOn('扫码累加模式'), isOn('扫码输入模式')]).toEqual([false, true])
  // The two scan modes exclude each other: turning this one off turns the other on.
  await turn('扫码输入模式')
  expect([isOn('扫码累加模式'), isOn('扫码输入模式')]).toEqual([true, false])
  await turn('收货快速引用商品生成调价单')
  await turn('单据详情显示售价及售价金额')
  await turn('有图模式')
  expect(session).toMatchObject({ productImageShow: true, isGenerateAdjustment: false })

  // The second operator inherits the scan mode, but not the pictures.
  await login('1002', 'demo', tenants.varsen)
  expect(session).toMatchObject({
    scanAdd: true,
    isGenerateAdjustment: false,
    isCheckInventory: true,
    productImageShow: false,
  })
  expect(getSessionConfig('isShowSalePrice')).toBe(true)
})

test.each<[edition: keyof typeof tenants, operator: string, count: number]>([
  ['varsen', '1001', 9],
  ['varsen', '1002', 8],
  ['dalvo', '1001', 8],
  ['rt', '1001', 4],
])('on %s, operator %s finds %i switches', async (edition, operator, count) => {
  await loggedInBackend(edition, operator)
  showScreen(SystemSet)
  expect(textsOf('[role=switch]')).toHaveLength(count)
})
