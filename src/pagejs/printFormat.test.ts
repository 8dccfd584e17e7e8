/*
 * Checks which print choices survive a new login, a purged cache and 29 days, and which of them
 * follow the tenant. Paper size and the switch for the tenant's own lines stay with the phone,
 * while the print type and the printers are kept under keys that hold the tenant's id.
 */
import { expect, test, vi } from 'vitest'
import { CacheType } from '@/common/enums'
import { purgeCache } from '@/common/newCache'
import { resetSession, session } from '@/common/session'
import {
  getCloudPrintDevice,
  getPaperConfig,
  getPrintSystemSetting,
  getPrintType,
  setCloudPrintDevice,
  setPaperSize,
  setPrintSystemSetting,
  setPrintType,
} from './printFormat'

const printer = { Id: 1, name: '收银台', sn: 'XP58-0001' }

/**
 * Read afresh at each call, in the order of the arrays expected below.
 */
const choices = () => [
  getPaperConfig().width,
  getPrintSystemSetting(),
  getPrintType(),
  getCloudPrintDevice(),
]

test('choices outlive the login and a full storage; the printers are those of the tenant', () => {
  session.tenantId = 80001
  expect(choices()).toEqual([58, false, 1, []])
  setPaperSize(80)
  setPrintSystemSetting(true)
  setPrintType(3)
  setCloudPrintDevice([printer])

  resetSession()
  purgeCache([CacheType.other])
  vi.useFakeTimers({ now: Date.now() + 29 * 24 * 3_600_000 })
  session.tenantId = 80001
  expect(choices()).toEqual([80, true, 3, [printer]])
  session.tenantId = 80002
  expect(choices()).toEqual([80, true, 1, []])
  vi.useRealTimers()
})
