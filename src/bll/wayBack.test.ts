/*
 * Opens a login screen with the options of a link, lets `openAfterLogin` lead on, and checks the
 * route and the exact options of the screen on top.
 */
import { expect, test } from 'vitest'
import { registerScreens } from '@/platform/screens/registry'
import type { Screen } from '@/platform/screens/screen'
import { relaunch, setHome, topScreen } from '@/platform/screens/stack'
import { openAfterLogin } from './wayBack'

const HOME = 'pages/workplace/workplace'
const SHELF_LIFE = 'pages/pageStock/shelfLife/shelfLife'
const GOODS = 'pages/pageGoods/goodsEdit/goodsEdit'

// A month without `data` leads home, as does a name that no screen has. "constructor" guards
// against finding what every object inherits.
test.each([
  [{}, HOME, {}],
  [{ from: 'storeManage', type: 'month' }, HOME, {}],
  [{ from: 'constructor' }, HOME, {}],
  [{ from: 'shelfLife' }, SHELF_LIFE, { from: 'gzh' }],
  [{ from: 'newProductThisWeek' }, GOODS, { type: 'newProductThisWeek', from: 'gzh' }],
  [{ from: 'fixService' }, 'pages/pageFixService/fixService/fixService', {}],
  [
    { type: 'month', data: '202612' },
    'pages/pageReports/report/report',
    { type: 'month', data: '202612' },
  ],
  [
    { TenantCode: '80001', OperatorCode: '1001', ItemCode: '69 & 1' },
    'pages/pageGoods/goodsFilesNew/goodsFilesNew',
    { code: '69 & 1', isItemScan: true },
  ],
])('a login asked for with %o leads to %s', (options, route, passed) => {
  // Only this route is registered, so "shelfLife" is found by name, while the other targets come
  // from fixed routes.
  registerScreens({ [SHELF_LIFE]: {} }, {}, () => undefined)
  setHome(HOME)
  relaunch('pages/login/login', options)
  openAfterLogin(topScreen() as Screen)
  expect(topScreen()).toMatchObject({ route })
  expect(topScreen()?.options).toEqual(passed)
})
