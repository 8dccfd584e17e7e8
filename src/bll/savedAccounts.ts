import { CacheType } from '@/common/enums'
import { getCacheSycn, setCacheSycn } from '@/common/newCache'
import { platform } from '@/common/wxp'
import { isRecord } from '@/platform/plainCopy'
import type { QvTenantInfo } from './tenantInfo'

/** An account that this phone can log in by itself. Its password lies in the credential store. */
export interface SavedAccount {
  TenantCode: string
  OperatorCode: string
  TenantType: number
  TenantName?: string
  OperatorName?: string
  BranchName?: string
}

type AccountId = Pick<SavedAccount, 'TenantCode' | 'OperatorCode'>

const LIST = 'accountList'
const CURRENT = 'loginAccount'

const passwordName = ({ TenantCode, OperatorCode }: AccountId) =>
  `password_${TenantCode}_${OperatorCode}`

export const isSameAccount = (one: AccountId, other: AccountId) =>
  one.TenantCode === other.TenantCode && one.OperatorCode === other.OperatorCode

/** The saved accounts, the last used first. Entries that can't be read are left out. */
export function savedAccounts(): SavedAccount[] {
  const list = getCacheSycn<unknown>(LIST, CacheType.system)
  return Array.isArray(list) ? list.filter(isAccount) : []
}

function isAccount(entry: unknown): entry is SavedAccount {
  return (
    isRecord(entry) &&
    typeof entry.TenantCode === 'string' &&
    typeof entry.OperatorCode === 'string' &&
    typeof entry.TenantType === 'number'
  )
}

function keepList(value: SavedAccount[]) {
  setCacheSycn({ id: LIST, type: CacheType.system, value })
}

/** Puts the account on top of the list and makes it the one that logs in silently. */
export async function saveAccount(TenantCode: string, info: QvTenantInfo, password: string) {
  const { OperatorCode, ProductType, TenantName, OperatorName, BranchName } = info
  const account: SavedAccount = {
    TenantCode,
    OperatorCode,
    TenantType: ProductType,
    TenantName,
    OperatorName,
    BranchName,
  }
  keepList([account, ...savedAccounts().filter((other) => !isSameAccount(other, account))])
  const current = JSON.stringify({ account: OperatorCode, tennatCode: TenantCode })
  setCacheSycn({ id: CURRENT, type: CacheType.login, value: btoa(current) })
  await platform.credentials.set(passwordName(account), password)
}

export async function removeAccount(account: AccountId) {
  keepList(savedAccounts().filter((other) => !isSameAccount(other, account)))
  await platform.credentials.remove(passwordName(account))
}

/** The account of the last login. */
export function currentAccount(): AccountId | undefined {
  const text = getCacheSycn<string>(CURRENT, CacheType.login)
  if (!text) return undefined
  try {
    const { account, tennatCode } = JSON.parse(atob(text)) as Record<string, string>
    return account && tennatCode ? { OperatorCode: account, TenantCode: tennatCode } : undefined
  } catch {
    return undefined
  }
}

export function passwordOf(account: AccountId): Promise<string | undefined> {
  return platform.credentials.get(passwordName(account))
}
