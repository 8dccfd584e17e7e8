/*
 * Serves two families of documents, DO and DI, for goods that go from one branch to another, and
 * the calls by which a family quotes the one before it. Both are built from one shared description
 * and differ in code, paths and stock: DO takes from the document's own branch, DI adds to the
 * receiving one. Quoting runs in a chain, from requisitions to DO and from DO to DI. Whether a
 * document is taken is worked out anew from the VoucherNo of the quoting ones, so no flag is kept
 * on it.
 */
import { goodsById, goodsOf } from './goods'
import { newerSearch, tell } from './goodsSearch'
import { newerPage, type Paging } from './paging'
import { warehousesOf } from './branch'
import { requisitions } from './requisitions'
import { ok, refuse, type Area, type Ask, type Calls } from './server'
import { createSheets, refusing, withoutDashes, type SheetFamily, type SheetRecord } from './sheets'
import type { Operator, Tenant } from './world'

type Sheets = ReturnType<typeof createSheets>

/** `BranchId` ships to `DBranchId`. */
interface Branches {
  BranchId: number
  DBranchId: number
}

function exampleBranches({ branch }: Operator, { branches }: Tenant): Branches {
  // With fewer than two branches the maker's own stands in for the missing one. Given branches 1
  // (type Z) and 2, a maker at 1 sends from 1 to 2, and a maker at 2 gets the same pair.
  const [headOffice = branch, store = branch] = branches
  return { BranchId: headOffice.Id, DBranchId: branch.Type === 'Z' ? store.Id : branch.Id }
}

/** What documents have in common that go with goods from one branch to another. */
export const travelling = {
  linesField: 'SheetDetails',
  savesWithoutNumber: true,
  fields: ['DBranchId', 'WarehouseId', 'VoucherNo', 'Memo'],
  names({ branch, header }, tenant) {
    const other = tenant.branches.find(({ Id }) => Id === header.DBranchId)
    const warehouses = [branch.Id, other?.Id ?? 0].flatMap(warehousesOf)
    return {
      DBranchName: other?.Name,
      DBranchType: other?.Type,
      WarehouseName: warehouses.find(({ Id }) => Id === header.WarehouseId)?.Name,
    }
  },
  price: 'DistributionPrice',
  // Without a `DBranchId` in the query, or with 0, the document passes.
  matches: ({ header }, { DBranchId }) => !DBranchId || header.DBranchId === DBranchId,
  example(n, maker, tenant) {
    const ends = exampleBranches(maker, tenant)
    return {
      ...ends,
      WarehouseId: warehousesOf(ends.BranchId)[0]?.Id,
      Memo: n % 4 === 1 ? '冷藏品单独装箱' : '',
    }
  },
} satisfies Partial<SheetFamily>

const shipments = createSheets({
  ...travelling,
  code: 'DO',
  newer: 'api/v1/chain/sheet/do/',
  rights: 'Subsite/#/doSheet/list',
  stock: ({ branch }) => ({ from: branch.Id }),
})

const arrivals = createSheets({
  ...travelling,
  code: 'DI',
  newer: 'api/v1/chain/sheet/di/',
  rights: 'Subsite/#/diSheet/list',
  stock: ({ header }) => ({ to: Number(header.DBranchId) }),
})

interface QuoteQuery extends Paging, Partial<Branches> {
  Query?: string
  BeginDate?: string
  EndDate?: string
}

/**
 * How the documents of one family are quoted by those of the next, each by one at the most; and new
 * ones, whose lines still carry the ids of the lines that they quote.
 */
function quoting(newer: string, quoted: Sheets, own: Sheets): Calls {
  // A blank number quotes nothing, or else documents without a VoucherNo would match each other.
  // Dashes are dropped on both sides, so that either spelling is found.
  const isQuoted = (tenant: Tenant, number: unknown) =>
    own
      .sheetsOf(tenant)
      .some(({ header }) => number && withoutDashes(header.VoucherNo) === withoutDashes(number))

  return {
    [`${newer}queryrefsheet`]({ tenant, params }: Ask<QuoteQuery>) {
      // `Query` is handed on as `SheetNo`. Pages are cut last, after the quoted rows are gone, so
      // that they have no gaps.
      const { Query: SheetNo, ...query } = params
      const rows = quoted
        .list({ tenant, params: { ...query, SheetNo, Status: 1 } })
        .filter((row) => !isQuoted(tenant, row.SheetNo))
      return ok(newerPage(rows, params))
    },

    [`${newer}queryrefsheetdetail`]({ tenant, params }: Ask<{ PullInMasterId: number }>) {
      const { header, lines } = quoted.detail(tenant, params.PullInMasterId)
      return ok({ ...header, SheetDetails: lines })
    },

    [`${newer}create`](ask: Ask<SheetRecord>) {
      const { VoucherNo, SheetDetails = [] } = ask.params
      // Has to run before the save, since the saved document would itself match the number.
      if (isQuoted(ask.tenant, VoucherNo)) return refuse('引用的单据已被其他单据引用')
      // These ids belong to lines of the quoted family, so they are blanked lest they be taken for
      // lines of this one.
      const lines = (SheetDetails as object[]).map((line) => ({ ...line, Id: undefined }))
      const { Id, ModifiedCount } = own.save(ask, ask.params, lines)
      return ok({ Id, ModifiedCount })
    },
  }
}

/** Recognised goods as lines of a document. */
const importLines = ({
  tenant,
  params,
}: Ask<Branches & { Items: { Id: number; Qty: number }[] }>) =>
  ok(
    params.Items.flatMap(({ Id, Qty }) => {
      const goods = goodsById(tenant, Id)
      // Goods that no longer exist drop out of the answer without an error.
      if (!goods) return []
      const told = tell(goodsOf(tenant), goods, params.BranchId)
      // `Id` 0 stands after the spread and so wins over a field of that name in `told`; `ItemId`
      // carries the id of the goods.
      return [{ ...told, Id: 0, ItemId: Id, Qty, Price: goods.DistributionPrice }]
    }),
  )

export const distributions: Area = {
  calls: {
    ...shipments.calls,
    ...arrivals.calls,
    ...refusing({
      ...quoting('api/v1/chain/sheet/do/', requisitions, shipments),
      ...quoting('api/v1/chain/sheet/di/', shipments, arrivals),
    }),
    'api/v1/chain/sheet/do/queryselectitem': newerSearch('DistributionPrice'),
    'api/v1/chain/sheet/do/generasheetdetail': importLines,
  },
}
