import type { Component } from 'vue'
import { expect, test } from 'vitest'
import { goodsOf } from '../../backend/goods'
import { loggedInBackend } from '../../backend/testing'
import { isVarsen } from '@/common/edition'
import { CacheType } from '@/common/enums'
import { purgeCache } from '@/common/newCache'
import { session } from '@/common/session'
import { pause, platform, relaunch } from '@/common/wxp'
import { refreshBranches } from '@/kit/home/operatorData'
import type { SheetFamily } from '@/kit/sheet/family'
import { runScreens } from '@/kit/testing'
import { mayOpen } from '@/pagebm/access'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { usePlatform } from '@/platform/platform'
import { dateStrAddDays, getDate } from '@/utils/date'
import { purchaseOrder } from './pagePOSheet/family'
import { receipt } from './pageReceive/receipt'
import { purchaseReturn } from './pageReturn/purchaseReturn'
import { stockSheet } from './pageStock/stockSheet'

const files = import.meta.glob<{ default: Component }>([
  './**/*.vue',
  '!**/components/**',
  '!./{start,login,passportLogin,pageDebug,pageGallery}/**',
])
const screens = await Promise.all(
  Object.entries(files).map(
    async ([file, load]) => [`pages${file.slice(1, -4)}`, (await load()).default] as const,
  ),
)
runScreens(Object.fromEntries(screens))

/** What every goods costs here, and whatever else costs something. */
const COST = 7654.32
const isCost = (name: string) => /Cost|^(Org)?PurcPrice$/.test(name)

/** Answers tell of few rows, each at that cost. Resolves when a screen has all, with whether any told. */
function tellCosts() {
  const { http } = platform
  let asked = 0
  let hasTold = false
  const send: typeof http.send = async (message) => {
    asked++
    const { body, ...answer } = await http.send(message).finally(() => asked--)
    const told = JSON.parse(body, (name, value: unknown) => {
      if (Array.isArray(value)) return value.slice(0, 3)
      return isCost(name) && Number(value) ? COST : value
    })
    hasTold ||= JSON.stringify(told).includes(String(COST))
    return { ...answer, body: JSON.stringify(told) }
  }
  usePlatform({ http: { ...http, send } })
  return async () => {
    hasTold = false
    for (let quiet = 0; quiet < 3; quiet = asked ? 0 : quiet + 1) await pause(0)
    return hasTold
  }
}

/** A stored document of each family that tells what its goods cost. */
async function storedSheets() {
  const families = [
    purchaseOrder,
    receipt,
    purchaseReturn,
    stockSheet(1),
  ] as unknown as SheetFamily[]
  const query = {
    PageIndex: 0,
    SheetNo: '',
    Status: -1,
    begin: dateStrAddDays(-60),
    end: getDate(),
  }
  const found = families.map(async ({ list, routes }) => {
    const reply = await list.load(query)
    return [routes.detail?.split('/')[1], reply?.rows[0]?.Id] as const
  })
  return Object.fromEntries(await Promise.all(found))
}

/** Screens that hear of no cost, on any edition with the same back end. */
const ignorant = new Set<string>()

test.each(['varsen', 'quaden', 'rt'] as const)(
  'on %s, hardly a screen tells a clerk what goods cost',
  async (edition) => {
    const { world } = await loggedInBackend(edition, '1003')
    const [login] = [...world.logins.values()]
    const { goods } = goodsOf((login as NonNullable<typeof login>).tenant)
    for (const one of goods) one.PurcPrice = COST
    session.operatorGrant = (await getOperatorGrant()) ?? null
    await refreshBranches()
    const sheets = await storedSheets()
    const [{ Id: ItemId = 0, Code = '', Name = '' } = {}] = goods
    const settled = tellCosts()
    const telling: string[] = []
    for (const [route] of screens.filter(([own]) => mayOpen(own))) {
      if (isVarsen() && ignorant.has(route)) continue
      purgeCache([CacheType.http])
      const [, area = '', name = ''] = route.split('/')
      relaunch(route, {
        sheetId: sheets[area],
        id: ItemId,
        itemId: ItemId,
        code: Code,
        item: { ItemId, Code, Name },
        ruleNo: 'PS',
      })
      if (!(await settled())) {
        ignorant.add(route)
        continue
      }
      const fields = [...document.querySelectorAll('input')].map(({ value }) => value)
      if (/7,?654\.32/.test([document.body.textContent, ...fields].join(' '))) telling.push(name)
    }
    // What others buy it for, and the report of what was lost.
    expect(telling).toEqual(['cityHot', 'bsQuery'])
  },
)
