/*
 * Covers the saved accounts: reading a damaged list, switching with a kept password, scanning
 * codes, and the encrypted authorization text. Logins go through a test backend and leave their
 * accounts and passwords in storage, where switchAccount finds them. Flows that stop at a dialog
 * are started without being awaited, then answered through answerModal, and awaited last.
 */
import { createDecipheriv } from 'node:crypto'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { connectBackend, loggedInBackend } from '../../../backend/testing'
import { showDesktopCode } from '../../../backend/tenant'
import { login } from '@/bll/account'
import { savedAccounts } from '@/bll/savedAccounts'
import { eventOn } from '@/common/broadcast'
import { keys } from '@/common/config'
import { CacheType } from '@/common/enums'
import { setCacheSycn } from '@/common/newCache'
import { session } from '@/common/session'
import { browserCamera } from '@/platform/browser/camera'
import { dialogState } from '@/platform/browser/dialogs'
import { platform, usePlatform } from '@/platform/platform'
import { relaunch, topScreen } from '@/platform/screens/stack'
import { authorizationText } from './authCode/authorizationText'
import { scanAccountCode } from './scanAccountCode'
import { switchAccount } from './switchAccount'

const LIST = 'pages/moreUserChange/moreUserList/moreUserList'

// Closes a dialog left by the test before and puts the account list on top, so that a change of
// route can be told.
beforeEach(() => {
  dialogState.modal?.answer(false)
  relaunch(LIST)
})

/**
 * Reads the dialog before answering, because the answer closes it. The title is preferred, and
 * content stands in for dialogs without one.
 */
async function answerModal(isConfirmed = true) {
  await vi.waitUntil(() => dialogState.modal)
  const title = dialogState.modal?.title
  const content = dialogState.modal?.content
  dialogState.modal?.answer(isConfirmed)
  return title || content
}

const accountOf = (code: string) => {
  const account = savedAccounts().find(({ OperatorCode }) => OperatorCode === code)
  if (!account) throw new Error(`No account ${code}`)
  return account
}

test('entries of the account list that cannot be read are skipped, not the list', async () => {
  await loggedInBackend()
  const [good] = savedAccounts()
  // Four kinds of damage: no entry at all, plain text, missing fields with a numeric code, and a
  // sound entry that lost its type.
  const damaged = [null, 'text', { TenantCode: 80001 }, { ...good, TenantType: undefined }]
  setCacheSycn({ id: 'accountList', type: CacheType.system, value: [...damaged, good] })
  expect(savedAccounts()).toEqual([good])
  // A value that isn't a list at all gives an empty list, not an error.
  setCacheSycn({ id: 'accountList', type: CacheType.system, value: { good } })
  expect(savedAccounts()).toEqual([])
})

describe('switching accounts', () => {
  test('logs the other one in with its kept password and starts anew', async () => {
    await loggedInBackend('varsen', '1002')
    // A second login makes 1001 of tenant 80002 the current one and leaves 1002 as a saved account
    // to go back to.
    await login('1001', 'demo', '80002')
    // Notes the route at the moment of the event. It must still be the list, as listeners are told
    // before the relaunch to the workplace.
    const changed = vi.fn(() => topScreen()?.route)
    eventOn('accountChange', changed)
    await switchAccount(accountOf('1002'))
    expect(session).toMatchObject({ tenantCode: '80001', operatorCode: '1002' })
    expect(changed).toHaveReturnedWith(LIST)
    expect(topScreen()?.route).toBe('pages/workplace/workplace')
  })

  test.each(['refused', 'missing'])('asks for a password that is %s', async (trouble) => {
    const backend = await loggedInBackend('varsen', '1002')
    await login('1001', 'demo', '80001')
    const account = accountOf('1002')
    // Changing the passwords in the backend makes the kept one wrong.
    for (const operator of backend.world.tenants[0]?.operators ?? []) operator.password = 'new'
    // Removes the kept password itself, in which case nothing is sent and no message comes before
    // the login screen.
    if (trouble === 'missing') await platform.credentials.remove('password_80001_1002')
    // Not awaited yet: after a refusal the switch waits for its message to be answered, so
    // awaiting it here would never end.
    const switched = switchAccount(account)
    if (trouble === 'refused') expect(await answerModal()).toBe('账号或密码错误')
    await switched
    await vi.waitUntil(() => topScreen()?.route === 'pages/login/login')
    expect(topScreen()?.options).toEqual({ TenantCode: '80001', OperatorCode: '1002' })
    // A switch that fails leaves the current operator logged in.
    expect(session.operatorCode).toBe('1001')
  })
})

describe('scanning', () => {
  // Replaces the camera with one that reads the given text at once, and keeps its other functions.
  const scan = (text: string) => {
    usePlatform({ camera: { ...browserCamera, scanCode: async () => text } })
    return scanAccountCode()
  }

  test('a code of the desktop logs it in, once and only when confirmed', async () => {
    const backend = await loggedInBackend()
    const code = showDesktopCode(backend.world)
    // Counted anew on every call, as requests keep arriving.
    const sent = () => backend.received.filter(({ path }) => path.endsWith('ConfirmDesktopLogin'))
    // Declining comes first, since it must send nothing and leave the code usable for the
    // confirmed round. The count is a running total.
    for (const [isConfirmed, count] of [
      [false, 0],
      [true, 1],
    ] as const) {
      const scanned = scan(code)
      expect(await answerModal(isConfirmed)).toBe('确认登录电脑端后台')
      await scanned
      expect(sent()).toHaveLength(count)
      expect(session.isScanLoginOrAuth).toBe(isConfirmed)
    }
    // The same code a third time: it was spent by the confirmed round, so after the confirmation a
    // second dialog says that it has expired.
    void scan(code)
    await answerModal()
    expect(await answerModal()).toContain('二维码已失效')
  })

  test('a registration code opens the registration with what it carries', async () => {
    connectBackend()
    await scan(
      'https://app.example/#/pages/passportLogin/passportLogin?AgentCode=HZ018&TenantName=A%26B',
    )
    // %26 is decoded after the query is split, so the name arrives as A&B and isn't cut at the
    // ampersand.
    expect(topScreen()).toMatchObject({
      route: 'pages/passportLogin/passportLogin',
      options: { AgentCode: 'HZ018', TenantName: 'A&B' },
    })
  })

  test('anything else is refused', async () => {
    const scanned = scan('6901234567892')
    expect(await answerModal()).toBe('无法识别该二维码')
    await scanned
    expect(topScreen()?.route).toBe(LIST)
  })
})

test('the authorization text says who authorizes and when, to whoever has the key', async () => {
  await loggedInBackend('varsen', '1002')
  const bytes = Buffer.from(authorizationText(), 'base64')
  // Decrypts as the other device would, with Node's own cipher: the first 16 bytes start the
  // decryption and the rest is the record.
  const decipher = createDecipheriv('aes-128-cbc', keys.authorizationKey, bytes.subarray(0, 16))
  const record = decipher.update(bytes.subarray(16), undefined, 'utf8') + decipher.final('utf8')
  // The time can't be known exactly, so it is taken out and checked for being within five seconds
  // of now.
  const { Time, ...who } = JSON.parse(record) as Record<string, number>
  expect(who).toEqual({ TenantId: 80001, OperatorId: 8000102 })
  expect(Math.abs(Date.now() - (Time ?? 0))).toBeLessThan(5000)
})
