/*
 * Sets a tenant code from the settings' list and checks that two ways of entry are left. The same
 * one can be chosen twice in a row and is reported each time.
 */
import { expect, test, vi } from 'vitest'
import { settings } from '@/common/config'
import { session } from '@/common/session'
import { showWidget, tap, textsOf } from '../shared/testing'
import QvOrderEnter from './qv-order-enter.vue'

test('a review account is offered neither voice nor photos', async () => {
  session.tenantCode = settings.reviewAccounts[0] ?? ''
  const onOnEnter = vi.fn()
  showWidget(QvOrderEnter, { onOnEnter })
  expect(textsOf('button')).toEqual(['手工录入', '扫码录入'])
  await tap('扫码录入')
  await tap('扫码录入')
  expect(onOnEnter.mock.calls).toEqual([['scan'], ['scan']])
})
