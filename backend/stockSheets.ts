/*
 * Answers the calls for six kinds of stock documents, from adjustments and losses to moves between
 * warehouses. Each kind is a set of options for createSheets, with common spread first so that a
 * kind can replace single entries. Four kinds use the newer paths, while incoming and outgoing
 * goods use older ones, which withOldestPaths registers twice. stockSheets merges the calls into
 * one table, where a later entry wins over an earlier one of the same path.
 */
import { warehousesOf } from './branch'
import { newerSearch } from './goodsSearch'
import { findReceipt, listReceipts } from './purchaseReceipts'
import type { Area, Calls } from './server'
import { createSheets, isShort, type SheetFamily } from './sheets'

/**
 * Because of satisfies, names keeps its exact type, so usages can call it with the sheet alone and
 * without a check for undefined.
 */
const common = {
  fields: ['IO', 'Reason', 'WarehouseId', 'Memo'],
  names: ({ branch, header }) => ({
    WarehouseName: warehousesOf(branch.Id).find(({ Id }) => Id === header.WarehouseId)?.Name,
  }),
  price: 'PurcPrice',
} satisfies Partial<SheetFamily>

/** The newer back end keeps both ways as one kind of document. */
const adjustments = createSheets({
  ...common,
  code: 'SA',
  newer: 'api/v1/stockadjust/sheet/sa/',
  // Only a minus takes goods from the branch; any other IO, even a missing one, adds them.
  stock: ({ branch, header }) => (header.IO === '-' ? { from: branch.Id } : { to: branch.Id }),
  matches: ({ header }, { IO }) => IO === undefined || header.IO === IO,
  // Every third example is a decrease: n = 3 gives a minus with Reason 3, n = 4 a plus with Reason
  // 4.
  example: (n, maker) => ({
    IO: n % 3 ? '+' : '-',
    Reason: n % 9,
    WarehouseId: warehousesOf(maker.branch.Id)[0]?.Id,
    Memo: n % 5 ? '' : '月底清理货架',
  }),
})

/**
 * The code is put into each path, so OO saves by qvtool/iostock/SaveOOSheet. What more holds comes
 * last and replaces the defaults, the example included.
 */
const olderSheets = (code: 'IO' | 'OO', more: Partial<SheetFamily>) =>
  createSheets({
    ...common,
    code,
    older: {
      list: `qvtool/iostock/QueryAllSheet${code}Sheet`,
      rowsField: 'Sheets',
      detail: `qvtool/iostock/Get${code}SheetDetails`,
      save: `qvtool/iostock/Save${code}Sheet`,
      approve: `qvtool/iostock/${code}SheetApprove`,
      remove: `qvtool/iostock/${code}SheetDelete`,
    },
    example: (n) => ({ Memo: n % 5 ? '' : '月底清理货架' }),
    ...more,
  })

const incoming = olderSheets('IO', { stock: ({ branch }) => ({ to: branch.Id }) })
const outgoing = olderSheets('OO', {
  stock: ({ branch }) => ({ from: branch.Id }),
  warning: (sheet, tenant) => (isShort(sheet, tenant) ? '出库商品库存不足，' : undefined),
})

/** Goods that are lost or damaged. */
const losses = createSheets({
  ...common,
  code: 'BS',
  newer: 'api/v1/stockadjust/sheet/bs/',
  fields: ['IO', 'WarehouseId', 'Memo'],
  stock: ({ branch }) => ({ from: branch.Id }),
  // An odd n takes the second warehouse, so a branch with just one gets no WarehouseId there.
  example: (n, maker) => ({
    WarehouseId: warehousesOf(maker.branch.Id)[n % 2]?.Id,
    Memo: n % 4 ? '' : '运输途中包装破损',
  }),
})

/** Goods that a branch uses itself, perhaps those of a purchase receipt. */
const usages = createSheets({
  ...common,
  code: 'LS',
  newer: 'api/v1/stockadjust/sheet/ls/',
  fields: ['IO', 'VoucherNo', 'WarehouseId', 'WorkerId', 'Memo'],
  // This replaces common.names, so it has to call that itself to keep WarehouseName.
  names: (sheet, tenant) => ({
    ...common.names(sheet),
    WorkerName: tenant.operators.find(({ id }) => id === sheet.header.WorkerId)?.name,
  }),
  stock: ({ branch }) => ({ from: branch.Id }),
  example: (n, maker) => ({
    WarehouseId: warehousesOf(maker.branch.Id)[0]?.Id,
    WorkerId: maker.id,
    Memo: n % 4 ? '' : '门店清洁用',
  }),
})

/** Goods that go from one warehouse of a branch to another, so that the branch keeps them. */
const switches = createSheets({
  ...common,
  code: 'ZC',
  newer: 'api/v1/switchSheet/sheet/sw/',
  linesField: 'SheetDetails',
  fields: ['OutWarehouseId', 'InWarehouseId', 'Memo'],
  names({ branch, header }) {
    const nameOf = (id: unknown) => warehousesOf(branch.Id).find(({ Id }) => Id === id)?.Name
    return {
      OutWarehouseName: nameOf(header.OutWarehouseId),
      InWarehouseName: nameOf(header.InWarehouseId),
    }
  },
  example(n, maker) {
    const [main, cold] = warehousesOf(maker.branch.Id)
    return { OutWarehouseId: main?.Id, InWarehouseId: cold?.Id, Memo: n % 4 ? '' : '转入冷藏' }
  },
})

/** The oldest editions have the same calls under a path of their own. */
function withOldestPaths(calls: Calls): Calls {
  const entries = Object.entries(calls)
  // Turns qvtool/iostock/SaveIOSheet into qvtool/ClientQVTool/SaveIOSheet. Both paths share one
  // handler, and replace changes just the first iostock in a path.
  const oldest = entries.map(([path, call]) => [path.replace('iostock', 'ClientQVTool'), call])
  return { ...calls, ...(Object.fromEntries(oldest) as Calls) }
}

export const stockSheets: Area = {
  calls: {
    ...adjustments.calls,
    ...losses.calls,
    ...usages.calls,
    ...switches.calls,
    'api/v1/stockadjust/sheet/ls/queryselectitem': newerSearch('PurcPrice'),
    'api/v1/stockadjust/sheet/ls/queryrefsheet': listReceipts,
    'api/v1/stockadjust/sheet/ls/queryrefsheetdetail': findReceipt,
    ...withOldestPaths({ ...incoming.calls, ...outgoing.calls }),
  },
}
