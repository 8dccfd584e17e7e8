import { checkNumOrLetter, type Numeric } from '@/common/numberFormat'
import { isPaidByRate, type GoodsFile } from './file'

/** What is wrong when the first part is true. */
export type Check = [isWrong: boolean, message: string]

export const firstFault = (checks: Check[]) => checks.find(([isWrong]) => isWrong)?.[1]

const EMOJI =
  /[\u{1F000}-\u{1FBFF}\u2122-\u2B55\u303D\u3030\u00A9\u00AE]|[\u203C-\u3299]\uFE0F|[0-9*#]\uFE0F\u20E3|[0-9#]\u20E3/u

export const hasEmoji = (text: string) => EMOJI.test(text)

/** Tills can't read names with quotes, backslashes or control characters. */
export const hasSpecialCharacter = (text: string) => JSON.stringify(text) !== `"${text}"`

/** Letters, digits, "-" and "_", which may not come first. */
export const isCode = (text: string) => /^[0-9A-Za-z][\w-]*$/.test(text)

export const isBlank = (value: unknown) => String(value ?? '').trim() === ''

export const isOutside = (value: Numeric, least: number, most: number) =>
  !(Number(value) >= least && Number(value) <= most)

/** Checks that the forms share. Each has its own order. */
export const nameFaults = ({ Name }: GoodsFile, special: string): Check[] => [
  [hasEmoji(Name.trim()), '商品名称不能包含emoji表情符号，请重新填写'],
  [hasSpecialCharacter(Name.trim()), `商品名称不能包含特殊字符${special}，请重新填写`],
]

export const mnemonicFaults = ({ Mnemonic }: GoodsFile): Check[] => [
  [isBlank(Mnemonic), '助记码字段是必需的，请填写'],
  [!checkNumOrLetter(Mnemonic), '助记码只能为数字或字母'],
]

export const jointRateFaults = ({ BusinessWay, JointRate }: GoodsFile): Check[] => [
  [isPaidByRate(BusinessWay) && isBlank(JointRate), '扣率不能为空'],
  [isPaidByRate(BusinessWay) && isOutside(JointRate, 0, 100), '扣率必须介于0~100之间'],
]

export const commissionFaults = ({
  DeductType,
  DeductValue,
}: Pick<GoodsFile, 'DeductType' | 'DeductValue'>): Check[] => [
  [DeductType === 'R' && isOutside(DeductValue, 0, 100), '提成比例必须介于0~100之间'],
]
