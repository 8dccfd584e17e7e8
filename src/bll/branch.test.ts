/*
 * Checks the branch rules against the shared session: which branches an operator may work and
 * report on, where a data grant moves them, and whose name documents carry. Most tests fill the
 * session by hand through logIn; the last two log in to a test back end and let the code load its
 * own data. Since they share one session object, each test begins with a login.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../backend/testing'
import { TenantType } from '@/common/enums'
import type { BranchRecord } from '@/common/records'
import { resetSession, session, type Session } from '@/common/session'
import { dialogState } from '@/platform/browser/dialogs'
import { usePlatform } from '@/platform/platform'
import {
  checkAndSetDefaultBranch,
  getBranchById,
  getBranchWarehouse,
  getOperateBranchName,
  getWarehouseList,
  setBranchs,
  setReportSelectBranch,
  setSessionSelectBranch,
} from './branch'

const branches: BranchRecord[] = [
  { Id: 1, Name: '总部', Type: 'Z' },
  { Id: 2, Name: '文三路店', Type: 'S' },
  { Id: 3, Name: '滨江加盟店', Type: 'J' },
]
const idsOf = (list: BranchRecord[]) => list.map(({ Id }) => Id)

/**
 * Edition and grant must be in the session before setBranchs runs, because it derives both control
 * lists at that moment and later changes would not refilter them.
 */
function logIn(edition: keyof typeof TenantType, more: Partial<Session> = {}) {
  resetSession()
  const at = { branchId: 1, branchName: '总部', branchType: 'Z' }
  Object.assign(session, { tenantType: TenantType[edition], ...at, ...more })
  setBranchs(branches)
  setSessionSelectBranch({ Id: 1, Name: '总部', Type: 'Z' })
}

beforeEach(() => {
  dialogState.modal?.answer(false)
  usePlatform({ network: { type: () => 'wifi', onChange: () => undefined } })
})

const granted = { isSetDataGrantControl: true, dataGrantBranchIds: [2, 3] }

// Id 0 is the entry for all branches, put in front for a head office operator without limits. The
// grant cuts the work list by isSolvane but drops that entry by isVarsen, so quaden keeps all
// three branches and still loses the 0.
test.each<[keyof typeof TenantType, Partial<Session>, works: number[], reports: number[]]>([
  ['varsen', {}, [1, 2, 3], [0, 1, 2, 3]],
  ['varsen', { branchType: 'S' }, [1, 2, 3], [1, 2, 3]],
  ['varsen', { isSuperviseArea: true }, [1, 2, 3], [1, 2, 3]],
  ['varsen', granted, [2, 3], [2, 3]],
  ['quaden', granted, [1, 2, 3], [1, 2, 3]],
  ['rt', granted, [1, 2, 3], [0, 1, 2, 3]],
])('on %s with %o an operator works on %o and reports on %o', (edition, more, works, reports) => {
  logIn(edition, more)
  expect(idsOf(session.controlBranchs)).toEqual(works)
  expect(idsOf(session.controlReportBranchs)).toEqual(reports)
})

test('an operator whose own branch is not granted starts on the first that is, and may move', () => {
  logIn('varsen')
  expect(checkAndSetDefaultBranch()).toBe(false)
  logIn('varsen', granted)
  expect(checkAndSetDefaultBranch()).toBe(true)
  expect(session).toMatchObject({ selectBranchName: '文三路店', homeselectBranchId: 2 })
  setSessionSelectBranch({ Id: 3, Name: '滨江加盟店' })
  expect(checkAndSetDefaultBranch()).toBe(false)
})

// The move to branch 2 comes before the report branch is looked up in [2, 3]. Id 3 is found and
// takes its name from the list; 1 and 0 are not, and fall back to the branch just selected.
test.each([
  [{ Id: 3, Name: '滨江店' }, '滨江加盟店'],
  [{ Id: 1, Name: '总部' }, '文三路店'],
  [{ Id: 0, Name: '全部门店' }, '文三路店'],
])('reports on %o are about %s once the head office is closed to the operator', (before, after) => {
  logIn('varsen', granted)
  setReportSelectBranch(before.Id, before.Name)
  checkAndSetDefaultBranch()
  expect(session.reportselectBranchName).toBe(after)
  expect(session.reportselectBranchId).toBe(branches.find(({ Name }) => Name === after)?.Id)
})

test.each<[keyof typeof TenantType, allowed: string, name: string]>([
  ['varsen', 'N', '文三路店'],
  ['quaden', 'Y', '文三路店'],
  ['quaden', 'N', '总部'],
  ['rt', 'Y', '总部'],
])('documents on %s, allowed for branches: %s, are made for %s', (edition, allowed, name) => {
  logIn(edition)
  session.sysSetting = {
    PriceFormat: '',
    QtyFormat: '',
    AmountFormat: '',
    Type: 'interna',
    ZCanCreateBranchSheet: allowed,
  }
  // Selected branch 2 now differs from login branch 1, so the name shows which was used.
  setSessionSelectBranch({ Id: 2, Name: '文三路店' })
  expect(getOperateBranchName()).toBe(name)
})

test('warehouses are asked for in the quaden family alone, and a failure is told', async () => {
  const other = await loggedInBackend('morvel')
  expect(await getWarehouseList()).toEqual([])
  expect(other.received).toEqual([])

  await loggedInBackend('quaden')
  expect(await getWarehouseList()).toHaveLength(2)
  expect(session.defaultWarehouse?.Name).toBe('主仓库')
  const found = await getBranchWarehouse(800031)
  expect(found?.warehouse).toEqual({ Id: 8000311, Name: '主仓库' })

  usePlatform({ network: { type: () => 'none', onChange: () => undefined } })
  // Branch 800031 may be answered from storage by now, so another id is asked for.
  const failed = getBranchWarehouse(800032)
  await vi.waitUntil(() => dialogState.modal)
  expect(dialogState.modal?.content).toBe('当前网络不可用')
  dialogState.modal?.answer(true)
  expect(await failed).toBeUndefined()
})

test('a branch is found by its id, though nobody has asked for the list yet', async () => {
  await loggedInBackend()
  // This call fills session.Branchs, so the next one throws without loading again.
  expect(await getBranchById(800011)).toMatchObject({ Name: '文三路店' })
  await expect(getBranchById(1)).rejects.toThrow('No branchId related data was found')
})
