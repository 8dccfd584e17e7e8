/*
 * Answers the calls that list, read, edit and delete a tenant's tills, all from data built in
 * memory. Edits write into the till objects and deletions replace the list inside the object that
 * posClientsOf returns, so both rest on perTenant handing back the same object for the same
 * tenant. The calls for editing and deleting pass through onlyWith first.
 */
import type { PosClient } from '../src/services/posclient'
import { perTenant } from './goods'
import { newerPage, type Paging } from './paging'
import { onlyWith } from './permission'
import { ok, refuse, type Area, type Ask } from './server'

/**
 * The tills take these in turn, so among 32 tills each entry occurs eight times, the empty one
 * too.
 */
const programs = ['Velmo收银 Windows', 'velmo_ANDROID', '', '自助收银 Linux']

/** Where each of ten tills stands, by the branch's place in the list. */
const places = [0, 1, 1, 1, 1, 1, 1, 2, 1, 3]

/** Tills in every state. The first store has more than a page of them. */
export const posClientsOf = perTenant(({ branches, operators }): { list: PosClient[] } => ({
  list: Array.from({ length: 32 }, (_, index) => {
    const number = index + 1
    // Till 8 has index 7, and places[7] is 2, so it stands in the third branch. With fewer
    // branches than that it gets BranchId 0 and no name.
    const { Id: BranchId = 0, Name: BranchName = '' } = branches[places[index % 10] ?? 0] ?? {}
    // Wraps after 28, so that the day exists in any month: till 29 has day 01 again.
    const day = String((index % 28) + 1).padStart(2, '0')
    return {
      Id: number,
      Code: String(number).padStart(2, '0'),
      Name: number === 2 ? 'DESKTOP-生鲜称重收银一体机（入口左侧）' : `收银台 ${number}`,
      AppName: programs[index % programs.length] ?? '',
      AppVersion: `7.${index % 4}.0`,
      Guid: `6f9619ff-8b86-d011-b42d-00c04fc9${String(number).padStart(4, '0')}`,
      OperDate: `2026-03-${day} 09:12:33`,
      OperCode: operators[0]?.code ?? '',
      OperName: operators[0]?.name ?? '',
      LastLoginTime: `2026-12-${day} 07:55:10`,
      BranchId,
      BranchName,
      // One is in a state that the app doesn't know.
      Status: number === 5 ? 5 : ([1, 1, 0, 2][index % 4] ?? 1),
      Grant: index % 2,
    }
  }),
}))

/**
 * An Id from the path is a string while the stored ones are numbers, hence the conversion. Text
 * that is no number becomes NaN and finds nothing.
 */
const byId = ({ tenant, params }: Ask<{ Id: number | string }>) =>
  posClientsOf(tenant).list.find(({ Id }) => Id === Number(params.Id))

function search({ tenant, params }: Ask<Paging & { Query?: string; BranchId?: number }>) {
  // BranchId 0 asks for all branches, just as a missing one does.
  const { Query = '', BranchId } = params
  const found = posClientsOf(tenant)
    .list.filter((one) => !BranchId || one.BranchId === BranchId)
    .filter(({ Code, Name }) => `${Code} ${Name}`.includes(Query))
  return ok(newerPage(found, params))
}

function edit(ask: Ask<PosClient>) {
  const { tenant, params } = ask
  const { Id, Code, BranchId, Status, Grant } = params
  const till = byId(ask)
  const branch = tenant.branches.find((one) => one.Id === BranchId)
  if (!till || !branch) return refuse('POS机不存在')
  // The till itself is left out, so saving it with its code unchanged is no clash.
  const isTaken = posClientsOf(tenant).list.some((one) => one.Id !== Id && one.Code === Code)
  if (isTaken) return refuse('设备编号已存在')
  // BranchName is a copy and must change together with BranchId. Other fields in the request are
  // ignored.
  Object.assign(till, { Code, BranchId, BranchName: branch.Name, Status, Grant })
  return ok()
}

function remove({ tenant, params: { Ids } }: Ask<{ Ids: (number | string)[] }>) {
  const tills = posClientsOf(tenant)
  // Ids that match no till are passed over, and the answer is still a success.
  tills.list = tills.list.filter(({ Id }) => !Ids.map(Number).includes(Id))
  return ok(true)
}

export const posClients: Area = {
  calls: {
    'api/v1/posclient/index': search,
    ...onlyWith('posclient', {
      'api/v1/posclient/edit': edit,
      'api/v1/posclient/delete': remove,
    }),
    'api/v1/posclient/{Id}': (ask: Ask<{ Id: string }>) => {
      const till = byId(ask)
      return till ? ok(till) : refuse('POS机不存在')
    },
  },
}
