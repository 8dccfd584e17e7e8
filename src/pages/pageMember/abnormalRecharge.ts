import type { AbnormalRecharge } from '@/services/member'

/** A service was recharged, and not money. */
export const SERVICE = 3

const typeNames: Record<number, string> = { 1: '充值', [SERVICE]: '项目充值' }

export const typeNameOf = ({ TransType, TransTypeName }: AbnormalRecharge) =>
  typeNames[TransType] ?? TransTypeName ?? ''

/** Why a recharge could not be credited, as the operator knows it. */
export function reasonOf(message = '', type = 0): string {
  const [reason, known] =
    type === SERVICE
      ? ['充值项目返回失败', '用户支付失败或取消了支付']
      : ['业务处理失败', '用户支付成功，余额充值失败']
  return message.includes(reason) ? known : message
}
