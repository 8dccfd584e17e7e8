import { toNothing } from '@/common/failures'
import { log } from '@/common/log'
import { session } from '@/common/session'
import { platform, showMessage } from '@/common/wxp'
import {
  GetHalfScreenPayInfo,
  GetHalfScreenPayResult,
  type HalfScreenPay,
} from '@/services/requireSheet'

const PAID = 2

/** What the payment program takes over as the back end tells it, in this order. */
const TOLD = [
  'out_trade_no',
  'branch_no',
  'branch_name',
  'order_title',
  'app_name',
  'notify_url',
  'softdog_id',
  'hrlu_posid',
  'hrlu_oper_name',
  'hrlu_oper_id',
  'harlune_agent_key',
  'harlune_agent_id',
]
/** These it finds out by itself. */
const OPEN = ['z_time_stamp', 'z_nonce_str', 'z_package', 'z_sign_type', 'z_pay_sign']

/** Has the operator pay for an order in the payment program, and tells whether that is done. */
export async function halfScreenPay(OrderNo: string, RealPay: number): Promise<boolean> {
  const reply = await GetHalfScreenPayInfo({ OrderNo, RealPay }).catch(toNothing)
  if (!reply) return false
  if (!reply.Data) {
    await showMessage(reply.Message || '打开半屏小程序失败', '操作失败')
    return false
  }
  const { halfscreenappid, halfscreenpath } = reply.Data
  const launchData = launchDataOf(reply.Data, RealPay)
  if (!(await openEmbeddedMiniProgram(halfscreenappid, halfscreenpath, launchData))) return false
  const result = await GetHalfScreenPayResult({ OrderNo }).catch(toNothing)
  return result?.Code === 0 && result.Data?.PayStatus === PAID
}

const launchDataOf = (told: HalfScreenPay, amount: number) => ({
  merc_id: told.merc_id,
  merc_name: session.tenantName,
  amount: String(amount),
  ...Object.fromEntries(TOLD.map((name) => [name, told[name]])),
  ...Object.fromEntries(OPEN.map((name) => [name, ''])),
  attach: told.attach,
})

/** Opens another maker's program over this one. True when the operator has come back from it. */
export async function openEmbeddedMiniProgram(
  appId: string,
  path: string,
  extraData: Record<string, unknown>,
): Promise<boolean> {
  try {
    await platform.miniPrograms.open(appId, path, extraData)
    return true
  } catch (error) {
    log.warn('打开半屏小程序失败', appId, error)
    await showMessage(error instanceof Error ? error.message : '打开半屏小程序失败')
    return false
  }
}
