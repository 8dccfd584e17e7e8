import { log } from '@/common/log'
import { offerSettings, showToast } from '@/common/wxp'

const REFUSED = /NotAllowed|permission|scope/i

/** By what the phone says of it. */
const troubles: [RegExp, string][] = [
  [/NotReadable|not readable|设备/, '录音设备被占用或无法访问，请关闭其他使用麦克风的应用后重试'],
  [/TypeError|NotSupported|NotFound/, '启动录音失败，请重试'],
  [/fail/, '录音功能暂时不可用，请稍后重试'],
  [/(?:)/, '录音失败，请重试'],
]

/** Tells the operator why a recording failed, and what helps. */
export function explainTrouble(error: unknown) {
  log.error('录音失败', error)
  const text = String(error)
  if (REFUSED.test(text)) void offerSettings('语音录入需要录音权限，请在设置中开启', '需要录音权限')
  else showToast(troubles.find(([sign]) => sign.test(text))?.[1] ?? '', 2000)
}
