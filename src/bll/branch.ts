import { isQuaden, isQuadenZB, isSolvane, isVarsen, isZB } from '@/common/edition'
import { toNothing } from '@/common/failures'
import { loadWhole } from '@/common/loadWhole'
import type { BranchRecord, WarehouseRecord } from '@/common/records'
import { session } from '@/common/session'
import { succeeded } from '@/common/succeeded'
import { showMessage } from '@/common/wxp'
import { getInfo, queryBranch, queryWarehouse, type BranchQuery } from '@/services/branch'

const ALL_BRANCHES: BranchRecord = { Id: 0, Name: '全部门店' }

/** Stores the tenant's branches, and derives those that the operator may work and report on. */
export function setBranchs(branches: BranchRecord[]) {
  session.Branchs = branches
  session.controlBranchs = granted(branches)
  session.controlReportBranchs = withAllBranches(session.controlBranchs)
}

function granted(branches: BranchRecord[]): BranchRecord[] {
  if (!isSolvane() || !session.isSetDataGrantControl) return branches
  return branches.filter(({ Id }) => session.dataGrantBranchIds.includes(Id))
}

/** Only the head office sees all branches at once, and there only an operator without limits. */
export function withAllBranches(branches: BranchRecord[]): BranchRecord[] {
  const isLimited = session.isSuperviseArea || (isVarsen() && session.isSetDataGrantControl)
  return isZB() && !isLimited ? [ALL_BRANCHES, ...branches] : branches
}

/** The branch that documents are made for; the home screens follow unless `keepsHome`. */
export function setSessionSelectBranch(branch: BranchRecord, keepsHome = false) {
  const { Id, Name, Type = '', Address = '' } = branch
  Object.assign(session, {
    selectBranchId: Id,
    selectBranchName: Name,
    selectBranchType: Type,
    selectBranchAddress: Address,
  })
  if (keepsHome) return
  Object.assign(session, {
    homeselectBranchId: Id,
    homeselectBranchName: Name,
  })
}

/** The branch of the reports: the one given, else the one chosen for work. */
export function setReportSelectBranch(id?: number, name?: string) {
  session.reportselectBranchId = typeof id === 'number' ? id : session.selectBranchId
  session.reportselectBranchName = name ?? session.selectBranchName
  session.reportBranchs = withAllBranches(session.Branchs)
}

/**
 * Moves an operator who stands in a branch outside their data grant to the first one inside it,
 * and tells whether it did. Reports follow once their own branch is closed to the operator.
 */
export function checkAndSetDefaultBranch(): boolean {
  const hasMoved = enterDataGrant()
  const { Branchs, controlReportBranchs, reportselectBranchId } = session
  const known = controlReportBranchs.find(({ Id }) => Id === reportselectBranchId)
  if (Branchs.length > 0) setReportSelectBranch(known?.Id, known?.Name)
  return hasMoved
}

function enterDataGrant(): boolean {
  if (!isSolvane() || !session.isSetDataGrantControl) return false
  const [first] = session.controlBranchs
  if (!first || session.controlBranchs.some(({ Id }) => Id === session.selectBranchId)) return false
  setSessionSelectBranch(first)
  return true
}

export const branchNameOf = (id: number) => session.Branchs.find(({ Id }) => Id === id)?.Name

export async function getBranchById(id: number): Promise<BranchRecord> {
  for (let tries = 0; session.Branchs.length === 0 && tries < 2; tries++) {
    const reply = await getInfo()
    if (reply?.Code === 0) setBranchs(reply.Data)
  }
  const branch = session.Branchs.find(({ Id }) => Id === id)
  if (!branch) throw new Error('_getBranchById : No branchId related data was found')
  return branch
}

/** The branch is the head office; without an id, the branch chosen for work. */
export function isCenterBranch(id = session.selectBranchId): boolean {
  if (id === session.selectBranchId) return session.selectBranchType === 'Z'
  return session.Branchs.some(({ Id, Type }) => Id === id && Type === 'Z')
}

/** The branches that the operator may deal with, unless the query says otherwise. */
export async function findBranches(query?: BranchQuery): Promise<BranchRecord[]> {
  const asked = {
    RegionId: -1,
    Query: '',
    FilterBranchTypeArray: [],
    Sort: [{ Name: 'Code', Direction: true }],
    OnlyShowCurrent: false,
    IsSupervision: true,
    IsBranchGrant: true,
    ...query,
  }
  const reply = await loadWhole((page) => queryBranch({ ...asked, ...page }), {
    pageSize: 10_000,
  }).catch(toNothing)
  return succeeded(reply, '获取门店失败') ? reply.rows : []
}

function worksForSelected(usesSelected = true): boolean {
  return (isSolvane() && usesSelected) || (isQuadenZB() && mayCreateBranchSheets())
}

function mayCreateBranchSheets(): boolean {
  return session.sysSetting?.ZCanCreateBranchSheet === 'Y'
}

/** The branch in whose name documents are made. */
export function getOperateBranchId(usesSelected = true): number {
  return worksForSelected(usesSelected) ? session.selectBranchId : session.branchId
}

export function getOperateBranchName(): string {
  return worksForSelected() ? session.selectBranchName : session.branchName
}

/** A quaden head office makes receipts for its branches only where the tenant allows it. */
export function canCreateReceiveSheetByProduct(): boolean {
  return !isQuadenZB() || mayCreateBranchSheets()
}

interface BranchWarehouses {
  warehouse: Pick<WarehouseRecord, 'Id' | 'Name'>
  warehouseList: WarehouseRecord[]
}

const NO_WAREHOUSE = { Id: 0, Name: '' }

const loadWarehouses = (BranchId: number, useCache?: boolean) =>
  loadWhole((page) => queryWarehouse({ BranchId, ...page }, useCache), { pageSize: 999 })

/**
 * A branch's warehouses and its default one; only the quaden family keeps several. Nothing when the
 * answer failed: the branch may have some all the same.
 */
export async function getBranchWarehouse(BranchId: number): Promise<BranchWarehouses | undefined> {
  if (!isQuaden()) return { warehouse: NO_WAREHOUSE, warehouseList: [] }
  const reply = await loadWarehouses(BranchId, true).catch(toNothing)
  if (!succeeded(reply, '获取仓库失败')) return undefined
  const warehouseList = reply.rows
  if (warehouseList.length === 0) await showMessage(reply.Message || '获取仓库失败')
  const chosen = warehouseList.find(({ IsDefault }) => IsDefault)
  return {
    warehouse: chosen ? { Id: chosen.Id, Name: chosen.Name } : NO_WAREHOUSE,
    warehouseList,
  }
}

/** Loads the login branch's warehouses into the session. */
export async function initWarehouseList({ showMessage: tells = false } = {}) {
  session.warehouseList = []
  session.defaultWarehouse = null
  if (!isQuaden()) return
  const reply = await loadWarehouses(session.branchId)
  if (reply?.Code === 0) {
    session.warehouseList = reply.rows
    session.defaultWarehouse = session.warehouseList.find(({ IsDefault }) => IsDefault) ?? null
  } else if (reply && tells) {
    await showMessage(reply.Message || '获取仓库列表失败')
  }
}

export async function getWarehouseList(): Promise<WarehouseRecord[]> {
  if (session.warehouseList.length === 0) await initWarehouseList({ showMessage: true })
  return session.warehouseList
}
