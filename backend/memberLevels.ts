/*
 * Keeps each tenant's member levels and member settings in memory and answers the calls that list,
 * show, change and delete them. The handlers change the array from levelsOf in place, so they rely
 * on perTenant handing out the same array for a tenant each time. Names for schemes and ways of
 * upgrading are added to copies when a reply is built and are not stored.
 */
import { isQuaden } from '../src/common/edition'
import type { MemberCategory, MemberSetting } from '../src/services/member'
import { perTenant } from './goods'
import { membersOf } from './members'
import { newerPage, type Paging } from './paging'
import { onlyWith } from './permission'
import { ok, recordIn, refuse, type Area, type Ask } from './server'
import type { Tenant } from './world'

const schemes: Record<string, string> = {
  N: '无',
  D: '零售折扣价',
  P: '会员价1',
  2: '会员价2',
  3: '会员价3',
  4: '会员价4',
  5: '会员价5',
}

/**
 * The place in this list is the UpgradeWay number: 1 shows as 按累计消费积分. Reordering it would change
 * the meaning of levels already stored.
 */
const upgradeWays = ['无', '按累计消费积分', '按累计消费金额', '按剩余积分', '按累计充值金额']

const plain = {
  Scheme: 'N',
  DiscountRate: 100,
  IsCountScore: 'Y',
  IsSaving: 'N',
  UpgradeWay: 1,
  UpgradeCondition: 0,
  IsUpgradeOrDemote: 'Y',
  DemoteWay: 5,
  DemoteCondition: 0,
  IsFirstExemption: 'N',
} as const

export const levelsOf = perTenant((): MemberCategory[] => [
  { ...plain, Id: 1, Code: '01', Name: '普通会员' },
  {
    ...plain,
    Id: 2,
    Code: '02',
    Name: '银卡会员',
    Scheme: 'D',
    DiscountRate: 95,
    IsSaving: 'Y',
    UpgradeCondition: 1000,
  },
  {
    ...plain,
    Id: 3,
    Code: '03',
    Name: '金卡会员',
    // A member price that only some tenants still have.
    Scheme: '3',
    IsCountScore: 'N',
    IsSaving: 'Y',
    UpgradeCondition: 5000,
    DemoteCondition: 200,
  },
])

/**
 * Ids come as numbers from members and as text from the path, so both are turned into numbers: '3'
 * finds level 3. A missing id becomes NaN, which equals nothing, and the result is undefined.
 */
export const levelOf = (tenant: Tenant, id: unknown) =>
  levelsOf(tenant).find(({ Id }) => Id === Number(id))

/** Found by a part of the code or the name. */
export const isFound = ({ Code, Name }: { Code: string; Name: string }, query = '') =>
  `${Code} ${Name}`.includes(query)

function list({ tenant, params }: Ask<Paging & { Query?: string }>) {
  const found = levelsOf(tenant).filter((level) => isFound(level, params.Query))
  const rows = found.map((level) => ({ ...level, SchemeName: schemes[level.Scheme] }))
  return ok(newerPage(rows, params))
}

function detail({ tenant, params }: Ask<{ Id: string }>) {
  const level = levelOf(tenant, params.Id)
  return level
    ? ok({ ...level, UpgradeWayName: upgradeWays[level.UpgradeWay] })
    : refuse('会员类别不存在')
}

/**
 * Serves both create and edit; a filled Id makes it an edit.
 */
function save({ tenant, params }: Ask<MemberCategory>) {
  const levels = levelsOf(tenant)
  // A level may keep its own code when it is edited. A new one has no Id yet, so a level with the
  // same code counts against it.
  const isTaken = ({ Id, Code }: MemberCategory) => Code === params.Code && Id !== params.Id
  if (levels.some(isTaken)) return refuse('类别编号已存在')
  const stored = levelOf(tenant, params.Id)
  if (params.Id && !stored) return refuse('会员类别不存在')
  // An edit is merged into the stored object, so fields that the record lacks keep their values. A
  // new level gets the highest Id plus one, 4 after 1 to 3; the 0 makes an empty list start at 1.
  if (stored) Object.assign(stored, recordIn(params))
  else levels.push({ ...recordIn(params), Id: Math.max(0, ...levels.map(({ Id }) => Id)) + 1 })
  return ok()
}

function remove({ tenant, params }: Ask<{ ids: number[] }>) {
  // One level in use refuses the whole request before anything is removed.
  const isUsed = membersOf(tenant).some(({ MemberCategoryId: id }) => params.ids.includes(id))
  if (isUsed) return refuse('该类别下还有会员，不能删除')
  const levels = levelsOf(tenant)
  // The shared array itself is emptied and refilled, since a new array in a local variable would
  // leave the tenant's levels as they were.
  levels.splice(0, Infinity, ...levels.filter(({ Id }) => !params.ids.includes(Id)))
  return ok()
}

/**
 * The settings sit in a holder so that saving can swap the whole object.
 */
const settingsOf = perTenant(({ edition }): { current: MemberSetting } => ({
  current: {
    AllowPhoneNoRepeat: 'N',
    UsePhoneAsMemberNo: 'Y',
    CanEditCodeOrCardNo: 'N',
    ScoreEffectiveTime: '1',
    SavingEffectiveTime: '0',
    HideMemberNo: 'N',
    HideMemberName: 'N',
    SavingPaidNoPassWord: 'N',
    ScorePaidNoPassWord: 'Y',
    IsMemberKeyboardEnabled: 'Y',
    IsSavingKeyboardEnabled: 'Y',
    IsMemberDisplayForWebsite: 'Y',
    Discount: '9.5',
    DiscountDate: '0',
    IsMemberSavingOpen: isQuaden(edition) ? 'N' : 'Y',
    IsMembershipCardFunction: 'N',
    ChangePurse: '0',
    UpgradeWay: '1',
    DemoteWay: '5',
    // Set in the web back office.
    BirthdayRemindDays: 7,
  },
}))

export const memberLevels: Area = {
  calls: {
    'api/v1/MemberCategory/Query': ({ tenant, params }: Ask<Paging>) =>
      ok(newerPage(levelsOf(tenant), params)),
    'qvtool/ClientQVTool/GetMemberCategoryList': ({ tenant }) =>
      ok(null, { MemberCategoryList: levelsOf(tenant) }),
    'qvtool/QVTMiniProgram/QuryMemberCategorys': ({ tenant }) => ok(levelsOf(tenant)),

    'api/v1/memberCategory/index': list,
    ...onlyWith('memberCategory', {
      'api/v1/memberCategory/create': save,
      'api/v1/memberCategory/edit': save,
      'api/v1/memberCategory/delete': remove,
    }),
    'api/v1/memberCategory/{Id}': detail,

    'api/v1/MemberSetting/index': ({ tenant }) => ok(settingsOf(tenant).current),
    ...onlyWith('memberSet', {
      'api/v1/MemberSetting/save'({ tenant, params }: Ask<MemberSetting>) {
        // Unlike a level, the settings are replaced and not merged, so a field that the record
        // lacks is gone.
        settingsOf(tenant).current = recordIn(params)
        return ok()
      },
    }),
  },
}
