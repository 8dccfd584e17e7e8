import { isSolvane, isZB } from '@/common/edition'
import { nameIn } from '@/common/pickers'
import { session } from '@/common/session'
import type { FormRow } from '@/kit/form/formRow'
import type { MemberSetting } from '@/services/member'

type Row = FormRow<string> & { field: string }

/** What a discount of none is called. A till could take an empty one for 0. */
export const FULL_PRICE = '10'

const numbered = (names: string[]) => names.map((Name, index) => ({ Id: String(index), Name }))

const validities = numbered(['不限期', '1年', '2年', '3年', '4年', '5年'])
const periods = numbered(['当天', '当周', '当月'])
const purses = numbered(['不开启', '10元以下', '1元以下', '角以下'])
const upgradeWays = numbered([
  '不开启',
  '按累计消费积分',
  '按累计消费金额',
  '按剩余积分',
  '按累计充值金额',
])

/** The settings by group and tab. */
export function memberTabs(settings: MemberSetting): Record<string, Record<string, Row[]>> {
  const turn = (field: string, label: string, isShown = true): Row => ({
    field,
    label,
    kind: 'switch',
    isShown,
  })
  const choice = (field: string, label: string, list: { Id: string; Name: string }[]): Row => ({
    field,
    label,
    kind: 'list',
    list,
    text: nameIn(list, settings[field]) || String(settings[field] ?? ''),
  })
  // Only the head office changes what all branches go by, and only the administrator what there is.
  const common = (row: Row) => ({ ...row, isLocked: !isZB() })
  const own = (row: Row) => ({
    ...row,
    isLocked: String(session.operatorCode) !== '1001',
    whyLocked: '请联系1001管理员账号开启',
  })
  return {
    会员设置: {
      会员信息设置: [
        turn('AllowPhoneNoRepeat', '会员建档允许手机号重复'),
        turn('UsePhoneAsMemberNo', '默认使用手机号作为会员卡号'),
        turn('CanEditCodeOrCardNo', '会员档案允许修改会员ID, 会员卡号'),
        choice('ScoreEffectiveTime', '会员积分默认有效期', validities),
        choice('SavingEffectiveTime', '储值金额默认有效期', validities),
      ].map(common),
      会员业务设置: [
        turn('HideMemberNo', '前台会员号*号隐私显示'),
        turn('HideMemberName', '前台会员名称*号隐私显示', settings.HideMemberNo === 'Y'),
        turn('SavingPaidNoPassWord', '前台会员储值卡消费不需要输入密码'),
        turn('ScorePaidNoPassWord', '前台会员积分付款不需要输入密码'),
        turn('IsMemberKeyboardEnabled', '前台允许键盘输入会员'),
        turn('IsSavingKeyboardEnabled', '前台允许键盘录入储值卡'),
        turn('IsMemberDisplayForWebsite', '网页后台会员姓名和手机号*号显示'),
        {
          field: 'Discount',
          label: '前台会员日享受零售价优惠',
          kind: 'digit' as const,
          isText: true as const,
          // What lies outside its limits is told once the field is left.
          min: -Infinity,
          maxlength: 4,
          placeholder: FULL_PRICE,
          unit: '折',
        },
        choice('DiscountDate', '会员日', periods),
      ].map(common),
    },
    会员功能开启: {
      会员业务功能开关: [
        turn('IsMemberSavingOpen', '启用会员储值功能'),
        turn('IsMembershipCardFunction', '启用会员次卡功能', isSolvane()),
        choice('ChangePurse', '启用会员零钱包功能', purses),
        choice('UpgradeWay', '会员等级自动升级方式', upgradeWays),
      ].map(own),
    },
  }
}

/** As they came, but with each switch either on or off, and the full price where no discount is set. */
export function settled(settings: MemberSetting): MemberSetting {
  const switches = Object.values(memberTabs(settings))
    .flatMap((groups) => Object.values(groups).flat())
    .filter(({ kind }) => kind === 'switch')
    .map(({ field }) => [field, settings[field] === 'Y' ? 'Y' : 'N'])
  return {
    ...settings,
    ...Object.fromEntries(switches),
    Discount: String(settings.Discount ?? '') || FULL_PRICE,
  }
}
