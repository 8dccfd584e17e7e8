import type { Component } from 'vue'
import { CacheType } from '@/common/enums'
import { purgeCache } from '@/common/newCache'
import { pause, platform, relaunch } from '@/common/wxp'
import { loadOperatorData } from '@/kit/home/operatorData'
import type { SheetFamily } from '@/kit/sheet/family'
import { runScreens } from '@/kit/testing'
import { mayOpen } from '@/pagebm/access'
import { usePlatform } from '@/platform/platform'
import { setHome } from '@/platform/screens/stack'
import { dateStrAddDays, getDate } from '@/utils/date'
import { purchaseOrder } from './pagePOSheet/family'
import { receipt } from './pageReceive/receipt'
import { purchaseReturn } from './pageReturn/purchaseReturn'
import { stockSheet } from './pageStock/stockSheet'

const goods = { ItemId: 1, Code: '6901000001001', Name: '矿泉水' }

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

/** Where screens lead that close themselves. Home takes long to show, and has a visit of its own. */
const AWAY = 'pages/away/away'
export const { app } = runScreens({ ...Object.fromEntries(screens), [AWAY]: () => '已离开' })
setHome(AWAY)

/** By its area, a stored document of each family that tells what its goods cost. */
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

/** Whoever asks for more never comes to an end. */
const MOST_CALLS = 100

interface Visit {
  route: string
  /** What the screen has asked for. */
  calls: string[]
  /** What it shows, in fields too. */
  text: string
}

/** Busy machines take long to open every screen. */
export const patient = { timeout: 180_000 }

/**
 * Opens one after the other whatever the operator may open, with a goods and a stored document. Each
 * screen can be looked at once all its answers have come, which `tell` may change on their way.
 */
export async function walk(
  tell: (body: string) => string,
  look: (visit: Visit) => void,
  isMeant = (_route: string) => true,
) {
  await loadOperatorData()
  const sheets = await storedSheets()
  const { http } = platform
  let calls: string[] = []
  let open = 0
  const send: typeof http.send = async (message) => {
    open++
    calls.push(`${message.url} ${message.body}`)
    const { body, ...answer } = await http.send(message).finally(() => open--)
    return { ...answer, body: tell(body) }
  }
  usePlatform({ http: { ...http, send } })

  for (const [route] of screens) {
    if (!mayOpen(route) || !isMeant(route)) continue
    purgeCache([CacheType.http])
    calls = []
    const [, area = ''] = route.split('/')
    relaunch(route, {
      sheetId: sheets[area],
      id: goods.ItemId,
      itemId: goods.ItemId,
      code: goods.Code,
      item: goods,
      ruleNo: 'PS',
    })
    for (let quiet = 0; quiet < 3 && calls.length < MOST_CALLS; quiet = open ? 0 : quiet + 1) {
      await pause(0)
    }
    const fields = [...document.querySelectorAll('input')].map(({ value }) => value)
    look({ route, calls, text: [document.body.textContent, ...fields].join(' ') })
  }
  usePlatform({ http })
}
