import { settings } from '@/common/config'
import { isVarsen } from '@/common/edition'
import { CacheType } from '@/common/enums'
import { toNothing } from '@/common/failures'
import { behindScreen } from '@/common/http'
import { getCacheSycn, removeCacheSync, setCacheSycn } from '@/common/newCache'
import { session } from '@/common/session'
import { redirectToBack, toWebView } from '@/common/ways'
import { showModal, topScreen, type Screen } from '@/common/wxp'
import { AddAgreementLog } from '@/services/account'
import { marketingGetMemberList } from '@/services/member'
import { GetMinTenantAddress } from '@/services/tenant'
import { dateStrDiff, dayOf, getDate } from '@/utils/date'

// Each of these runs beside the figures. What fails is left out until the next start: the request
// layer has told the operator.

/** Nothing comes over what the operator has gone on to: it waits until they are back. */
const backOn = async (screen: Screen) =>
  screen === topScreen() || new Promise<void>((resolve) => screen.hooks.show.add(resolve))

/** Offers to complete the store's address where it is missing. */
export async function askForAddress(screen: Screen) {
  const reply = await behindScreen(() =>
    GetMinTenantAddress({ TenantId: session.tenantId }).catch(toNothing),
  )
  if (reply?.Code !== 0 || reply.Data.Status !== 0) return
  await backOn(screen)
  const content = '检测到您还未完善门店地址信息，去完善？'
  if (await showModal({ title: '温馨提示', content })) {
    redirectToBack('/pages/fillAddress/fillAddress', 0, { isOffered: true })
  }
}

/** Opens the user agreement for an operator who hasn't read the current one. */
export async function showUnreadAgreement(screen: Screen) {
  const reply = await AddAgreementLog({
    TenantCode: session.tenantCode,
    OperCode: session.operatorCode,
    OperName: session.operatorName,
    AgreementType: 1,
    ClientType: '管家登陆',
    IsReturnConfigLink: true,
    TelePhone: '',
    UserIp: '',
  }).catch(toNothing)
  if (reply?.Code !== 0 || reply.Data?.IsRead !== false || !reply.Data.Status) return
  await backOn(screen)
  // Opened from the login screen a moment ago.
  if (getCacheSycn('localIsRead', CacheType.other)) removeCacheSync('localIsRead', CacheType.other)
  else toWebView({ url: `https://${reply.Data.Link}`, title: '用户协议' })
}

export interface Promotion {
  type: 1 | 2
  title: string
  tip: string
  /** Address of the picture that tells more. */
  img: string
}

const FIRST_DAYS = 31
const MANY_MEMBERS = 2000

/** What to recommend to a tenant who doesn't use the member mini program yet. */
export async function findPromotion(): Promise<Promotion | undefined> {
  if (isVarsen() || session.bindFlag) return undefined
  if (dateStrDiff(dayOf(session.registerDate), getDate()) < FIRST_DAYS) {
    return {
      type: 1,
      title: 'Ostrel引流',
      tip: '开店首月新增会员超2000人的秘密在',
      img: settings.pictures.memberTraffic,
    }
  }
  if ((await countMembers()) <= MANY_MEMBERS) return undefined
  return {
    type: 2,
    title: 'Corlith引流',
    tip: '我告诉您如何把门店开进顾客手机里',
    img: settings.pictures.mallTraffic,
  }
}

/** The phone keeps the number for a while, and none of the members. */
async function countMembers(): Promise<number> {
  const id = `memberCount_${session.tenantId}`
  const known = getCacheSycn<number>(id)
  if (known !== undefined) return known
  const everybody = { MemberCondition: '', GroupId: 0, PageIndex: 0, isAll: 0 } as const
  const reply = await marketingGetMemberList(everybody).catch(toNothing)
  if (reply?.Code !== 0) return 0
  const value = reply.TotalCount ?? 0
  setCacheSycn({ id, value })
  return value
}
