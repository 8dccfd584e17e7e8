import { settings } from '@/common/config'
import { TenantType } from '@/common/enums'
import { session } from '@/common/session'
import { toMiniProgram } from '@/common/ways'

/** Opens the maker's repair service, which is told who reports the fault, and from where. */
export function toFixService({ baoxiu_txt = '' } = {}) {
  const { branchCode, branchName } = session
  const edition = Object.entries(TenantType).find(([, type]) => type === session.tenantType)
  const report = new URLSearchParams({
    tenantCode: session.tenantCode,
    tenantName: session.tenantName,
    phone: session.tenantPhone,
    operatorCode: session.operatorCode,
    operatorName: session.operatorName,
    agentCode: session.agentCode,
    agentName: session.agentName,
    ...(branchCode && { branchCode, branchName }),
    edition: edition?.[0] ?? '',
    openId: session.openId,
    baoxiu_txt,
  })
  const { appId, path } = settings.repairProgram
  // Other programs don't read "+" as a blank.
  return toMiniProgram(appId, `${path}?${String(report).replaceAll('+', '%20')}`)
}
