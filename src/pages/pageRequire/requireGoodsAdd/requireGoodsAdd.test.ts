/*
 * Checks the form that begins a requisition: which branches and templates it starts with, what it
 * refuses, and what it hands to the cart. The screen tests log in first, because the form reads
 * the session as it loads. The last test calls `validUntil` directly, without a screen.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../../backend/testing'
import { TenantType } from '@/common/enums'
import { session } from '@/common/session'
import { relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { isOn, runScreens, shown } from '@/kit/testing'
import { dateStrAddDays, getXmonthDay } from '@/utils/date'
import { routes } from '../requisitionRoutes'
import RequireGoodsAdd from './requireGoodsAdd.vue'
import { validUntil } from './validity'

const { told } = runScreens({ [routes.form]: RequireGoodsAdd, [routes.cart]: undefined })
/** The titles and values of the lists. */
const rows = () => textsOf('.qv-select > .row')

/**
 * Opens a list, clicks the first option that contains the entry, and waits until the list has
 * closed. The tap is repeated until a list is open. An entry that isn't offered clicks nothing, so
 * the wait at the end fails.
 */
async function choose(title: string, entry: string) {
  // The screen takes no taps while a message is open.
  await vi.waitUntil(async () => {
    await tap(title)
    return document.querySelector('.isOpen')
  })
  const options = [...document.querySelectorAll<HTMLElement>('.isOpen [role=option]')]
  options.find(({ textContent }) => textContent.includes(entry))?.click()
  await vi.waitUntil(() => !document.querySelector('.isOpen'))
}

test.each([
  ['varsen', '1001', ['要货模板', '发货门店总部', '要货门店请选择要货门店']],
  ['varsen', '1003', ['要货模板请选择要货模板', '发货门店总部', '要货门店文三路店']],
  // The brand's franchisees have no templates.
  ['morvel', '1003', ['发货门店总部', '要货门店文三路店']],
  // Each branch has a usual shipper, and the head office none.
  ['dalvo', '1003', ['发货门店城西银泰城旗舰体验店（地下一层）', '要货门店文三路店']],
  ['dalvo', '1001', ['发货门店请选择发货门店', '要货门店请选择要货门店']],
  ['rt', '1003', ['发货门店总部']],
] as const)(
  '%s: %s begins with the branches that are usual',
  async (edition, operator, expected) => {
    await loggedInBackend(edition, operator)
    // Set after the login and before the screen opens, since `load` reads it to decide whether to
    // look up the usual shipper.
    session.isUseNewDelivery = edition === 'dalvo'
    relaunch(routes.form)
    await vi.waitUntil(() => rows().join() === expected.join())
  },
)

test('a template brings its shipper, and no branch ships to itself', async () => {
  await loggedInBackend('varsen')
  relaunch(routes.form)
  await shown(dateStrAddDays(15))
  await shown('发货门店总部')
  await tap('要货模板')
  await choose('要货门店', '总部')
  await tap('下一步')
  // The first message comes from opening the templates without an asking branch, the second from
  // going on with the head office on both sides.
  await vi.waitUntil(() => told().length === 2)
  expect(told()).toEqual(['请先选择要货门店', '发货门店与要货门店相同，请重新选择'])

  await choose('要货门店', '滨江加盟店')
  await choose('发货门店', '文三路店')
  // The templates of the newly chosen branch arrive later, so the test waits until no row is
  // disabled.
  await vi.waitUntil(() => !document.querySelector('.qv-select .row[aria-disabled=true]'))
  await choose('要货模板', '每日补货')
  // The shipper was just set to another store, so its return to the head office is the template's
  // doing.
  await shown('发货门店总部')
  await tap('扫码录入')
  await isOn(routes.cart)
  expect(topScreen()?.options).toMatchObject({
    inputType: 'scan',
    header: {
      BranchId: 800013,
      shipping: { Id: 800010 },
      ValidDate: dateStrAddDays(15),
      ItemRequiredTemplateId: 1,
    },
  })
})

test.each([
  ['15', dateStrAddDays(15)],
  ['', dateStrAddDays(0)],
  ['两周', dateStrAddDays(30)],
  [undefined, getXmonthDay(1)],
])('a tenant that lets requisitions be valid for "%s" days', (days, expected) => {
  // For other tenants `validUntil` ignores the setting. Here an empty string counts as 0 days, and
  // a text that is no number falls back to 30.
  session.tenantType = TenantType.varsen
  expect(validUntil(days === undefined ? {} : { YHSheetValidate: days })).toBe(expected)
})
