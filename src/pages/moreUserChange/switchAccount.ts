import { login } from '@/bll/account'
import { passwordOf, type SavedAccount } from '@/bll/savedAccounts'
import { eventEmit } from '@/common/broadcast'
import { open, relaunch, showMessage } from '@/common/wxp'
import type { LoginReply } from '@/services/account'

/** Logs a saved account in and starts anew; where its password won't do, the operator types it. */
export async function switchAccount(account: SavedAccount) {
  const { TenantCode, OperatorCode } = account
  const askPassword = () => open('/pages/login/login', { TenantCode, OperatorCode })
  const refused = async ({ Message }: LoginReply) => {
    await showMessage(Message || '账号或密码错误')
    askPassword()
  }

  const password = await passwordOf(account)
  if (!password) askPassword()
  else if (await login(OperatorCode, password, TenantCode, false, refused)) {
    eventEmit('accountChange')
    relaunch('/pages/workplace/workplace')
  }
}
