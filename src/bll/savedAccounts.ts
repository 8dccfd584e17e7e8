import { CacheType } from '@/common/enums'
import { toNothing } from '@/common/failures'
import { getCacheSycn, removeCacheSync, setCacheSycn } from '@/common/newCache'
import { session } from '@/common/session'
import { pause, platform } from '@/common/wxp'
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

export type AccountId = Pick<SavedAccount, 'TenantCode' | 'OperatorCode'>

/** A login as the back end gave it: who it is, and the token that stands for them. */
export interface Login {
  info: QvTenantInfo
  token: string
}

const LIST = 'accountList'
const CURRENT = 'loginAccount'
/** Milliseconds after which the app goes on without the phone's credential store. */
const PATIENCE = 3000

export const nameOf = ({ TenantCode, OperatorCode }: AccountId) => `${TenantCode}_${OperatorCode}`

/** The account of this name. Codes may hold the "_" between them, so those that are saved go first. */
export function accountNamed(name: string): AccountId | undefined {
  const saved = savedAccounts().find((account) => nameOf(account) === name)
  if (saved) return saved
  const [, TenantCode, OperatorCode] = /^(.+?)_(.+)$/.exec(name) ?? []
  return TenantCode && OperatorCode ? { TenantCode, OperatorCode } : undefined
}

const passwordName = (account: AccountId) => `password_${nameOf(account)}`
const loginName = (account: AccountId) => `login_${nameOf(account)}`

export const isSameAccount = (one: AccountId, other: AccountId) => nameOf(one) === nameOf(other)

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
export function saveAccount(TenantCode: string, info: QvTenantInfo, password: string) {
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
  // Where the storage is full, nobody is better than the account before this one.
  removeCacheSync(CURRENT, CacheType.login)
  setCacheSycn({ id: CURRENT, type: CacheType.login, value: btoa(current) })
  void inTime(platform.credentials.set(passwordName(account), password))
}

export async function removeAccount(account: AccountId) {
  keepList(savedAccounts().filter((other) => !isSameAccount(other, account)))
  const { credentials } = platform
  await inTime(
    Promise.all(
      [passwordName(account), loginName(account)].map((name) => credentials.remove(name)),
    ),
  )
}

/** The account of this run, else that of the phone's last login. */
export function currentAccount(): AccountId | undefined {
  const { tenantCode: TenantCode, operatorCode: OperatorCode } = session
  if (TenantCode && OperatorCode) return { TenantCode, OperatorCode }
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
  return inTime(platform.credentials.get(passwordName(account)))
}

/** Keeps a login for other windows, and for the next start where that may take it up. */
export const keepLogin = (account: AccountId, login: Login) =>
  inTime(platform.credentials.set(loginName(account), JSON.stringify(login)))

export async function keptLogin(account: AccountId): Promise<Login | undefined> {
  const text = await inTime(platform.credentials.get(loginName(account)))
  try {
    return text ? (JSON.parse(text) as Login) : undefined
  } catch {
    return undefined
  }
}

/** The store's answer, or nothing when it fails or takes too long. */
async function inTime<T>(answer: Promise<T>): Promise<T | undefined> {
  const tooLate = pause(PATIENCE).then(() => undefined)
  return Promise.race([answer, tooLate]).catch(toNothing)
}
