/*
 * Keeps gift certificates in memory for each tenant, and lists, shows, creates and edits them. A
 * tenant's list is filled with examples when first asked for; from then on creating and editing
 * change that same array, in which the newest stands first. What a certificate applies to is held
 * as pairs of RefType and RefId. These are looked up among branches, categories, brands or goods,
 * both to check what is sent and to fill in the details.
 */
import dayjs from 'dayjs'
import type { CertificateQuery, GiftCertificate } from '../src/services/giftCertificate'
import { goodsOf, perTenant } from './goods'
import { newerPage } from './paging'
import { onlyWith } from './permission'
import { ok, refuse, type Area, type Ask } from './server'
import type { Tenant } from './world'

interface Certificate extends GiftCertificate {
  Id: number
  isEnabled: boolean
  OperName: string
  OperDate: string
}

/**
 * The position is the `Type` of a certificate, so a new order would rename existing ones.
 */
const kinds = [
  '全场代金券',
  '类别代金券',
  '单品代金券',
  '类别折扣券',
  '全场折扣券',
  '单品折扣券',
  '兑换券',
]

/** What a certificate can be limited to. The app doesn't know of brands. */
const BRANCH = 0
const CATEGORY = 1
const BRAND = 2
const GOODS = 3
const EXCEPTION = 4

function namesOf(tenant: Tenant, type: number) {
  const { categories, brands, goods } = goodsOf(tenant)
  // `GOODS` and `EXCEPTION` both refer to goods; a number unknown here is looked up among them
  // too.
  return { [BRANCH]: tenant.branches, [CATEGORY]: categories, [BRAND]: brands }[type] ?? goods
}

/**
 * Counts on across all tenants; the first certificate made gets 501 and the code LQ501.
 */
let lastId = 500

function add(certificates: Certificate[], sent: GiftCertificate, OperName: string) {
  const Id = ++lastId
  const OperDate = dayjs().format('YYYY-MM-DD HH:mm:ss')
  // The spread comes first, so that an `Id` or `Code` that was sent gives way to the new one.
  certificates.unshift({ ...sent, Id, Code: `LQ${Id}`, isEnabled: true, OperName, OperDate })
}

const scope = (RefType: number, ...ids: number[]) =>
  ids.map((RefId) => ({ GiftVoucherId: 0, RefId, RefType }))

/** One of each kind, of which the first has ended, and one that only holds for some brands. */
const certificatesOf = perTenant((tenant) => {
  const certificates: Certificate[] = []
  const { name = '' } = tenant.operators[0] ?? {}
  const [, store] = tenant.branches
  const scopes = [
    scope(EXCEPTION, 4),
    scope(CATEGORY, 1, 2),
    [...scope(GOODS, 5, 6), ...scope(EXCEPTION, 7)],
    scope(CATEGORY, 3),
    scope(BRANCH, store?.Id ?? 0),
    scope(GOODS, 8),
    scope(GOODS, 9),
  ]
  const plain = { Description: '每单限用一张', CoverPhotoUrl: '', MinimumConsumeAmt: 50 }
  // The index in `scopes` serves as the type, so its order has to match that of `kinds`.
  for (const [Type, GiftVoucherRelationShips] of scopes.entries()) {
    const Value = Type < 3 ? 10 : 88
    const certificate = { ...plain, Id: '', Name: `开业${kinds[Type]}`, Type, Value }
    const days = { ValidType: 0, ValidStart: 0, ValidDays: 30 }
    add(certificates, { ...certificate, ...days, GiftVoucherRelationShips }, name)
  }
  // `add` puts new ones in front, so the last entry is the first one made, that of type 0.
  for (const ended of certificates.slice(-1)) ended.isEnabled = false
  const year = dayjs().year()
  add(
    certificates,
    {
      ...plain,
      Id: '',
      Name: '周年庆会员专享满一百元立减二十元代金券（指定品牌）',
      Type: 0,
      Value: 20.55,
      ValidType: 1,
      ValidStartDate: `${year}-01-01`,
      ValidEndDate: `${year}-12-31 23:59:59`,
      CoverPhotoUrl: goodsOf(tenant).goods[0]?.ImagePath ?? '',
      GiftVoucherRelationShips: [...scope(BRAND, 1, 2), ...scope(EXCEPTION, 4)],
    },
    name,
  )
  return certificates
})

function list({ tenant, params }: Ask<CertificateQuery>) {
  const { BeginDate, EndDate, Query, Status, BranchId } = params
  // An unknown branch id leaves this undefined, and the branch filter is then skipped.
  const asking = tenant.branches.find(({ Id }) => Id === BranchId)
  const found = certificatesOf(tenant).filter((one) => {
    // Cut to yyyy-mm-dd, which sorts as text just as it does as a date. With the time left on,
    // certificates of the last day would fail `date <= EndDate`.
    const date = one.OperDate.slice(0, 10)
    // A certificate without such rows holds in all branches.
    const branches = one.GiftVoucherRelationShips?.filter(({ RefType }) => RefType === BRANCH) ?? []
    return (
      BeginDate <= date &&
      date <= EndDate &&
      one.Name.includes(Query) &&
      (Status === -1 || one.isEnabled === (Status === 1)) &&
      // The head office sees those of all branches.
      (!asking ||
        asking.Type === 'Z' ||
        branches.length === 0 ||
        branches.some(({ RefId }) => RefId === BranchId))
    )
  })
  const rows = found.map(({ Id, Name, Type, OperName, OperDate, isEnabled, CoverPhotoUrl }) => ({
    GiftVoucherId: Id,
    Name,
    TypeName: kinds[Type],
    OperName,
    OperDate,
    StatusName: isEnabled ? '启用' : '停用',
    CoverPhotoUrl,
  }))
  return ok(newerPage(rows, params))
}

const byId = (tenant: Tenant, id: unknown) =>
  certificatesOf(tenant).find(({ Id }) => Id === Number(id))

function detail({ tenant, params }: Ask<{ Id: string }>) {
  const certificate = byId(tenant, params.Id)
  if (!certificate) return refuse('礼券不存在')
  const { isEnabled: _, ...record } = certificate
  // `RefModel` becomes null when nothing has the id any more, so the row itself still shows.
  const rows = record.GiftVoucherRelationShips?.map((row) => ({
    ...row,
    GiftVoucherId: record.Id,
    RefModel: namesOf(tenant, row.RefType).find(({ Id }) => Id === row.RefId) ?? null,
  }))
  return ok({ ...record, GiftVoucherRelationShips: rows })
}

function faultOf(tenant: Tenant, { Name, Type, GiftVoucherRelationShips }: GiftCertificate) {
  if (!Name) return '名称不能为空'
  if (!kinds[Type]) return '礼券类型不存在'
  const isKnown = ({ RefId, RefType }: { RefId: number; RefType: number }) =>
    namesOf(tenant, RefType).some(({ Id }) => Id === RefId)
  // An empty list passes, as `every` holds for it; a missing one is refused.
  return GiftVoucherRelationShips?.every(isKnown) ? undefined : '适用范围不存在'
}

function create({ tenant, operator, params }: Ask<GiftCertificate>) {
  const fault = faultOf(tenant, params)
  if (fault) return refuse(fault)
  add(certificatesOf(tenant), params, operator.name)
  return ok()
}

/** What isn't sent again is gone. */
function edit({ tenant, params }: Ask<GiftCertificate>) {
  const certificate = byId(tenant, params.Id)
  const fault = certificate ? faultOf(tenant, params) : '礼券不存在'
  // A missing certificate already has its fault, so the empty text only satisfies the types.
  if (!certificate || fault) return refuse(fault ?? '')
  const { Id, isEnabled, OperName, OperDate } = certificate
  const certificates = certificatesOf(tenant)
  // Takes the same place, so the order stays, and keeps four fields from before, whatever was sent
  // for them.
  certificates[certificates.indexOf(certificate)] = {
    ...params,
    Id,
    isEnabled,
    OperName,
    OperDate,
  }
  return ok()
}

export const giftCertificates: Area = {
  calls: onlyWith('couponOrder', {
    'api/v1/coupon/index': list,
    'api/v1/coupon/create': create,
    'api/v1/coupon/edit': edit,
    'api/v1/coupon/{Id}': detail,
  }),
}
