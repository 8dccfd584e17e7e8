import { formatFloat, sum } from '@/common/numberFormat'
import type { Choice } from '@/common/pickers'
import { enteredOnto } from '@/kit/goods/enteredOnto'
import type { MoneyKind } from '../moneyKind'

/** Money that is booked on one project. */
export interface MoneyLine {
  /** Of the line, once it is stored. */
  Id?: number
  project: Choice
  amount: number
  memo: string
}

/** What is entered on a sheet. */
export interface MoneyDraft {
  account?: Choice
  lines: MoneyLine[]
}

/** A sheet that the back end knows, as it was when it was loaded. */
export interface StoredMoney extends MoneyDraft {
  Id: number
  ModifiedCount: number
}

export const totalOf = (lines: MoneyLine[]) =>
  lines.reduce((all, { amount }) => sum(all, amount), 0)

/** What keeps a sheet from being submitted. */
export function missingOf({ account, lines }: MoneyDraft): string | undefined {
  if (!account) return '请选择账户'
  return lines.length === 0 ? '请新增一个项目' : undefined
}

/** What a save sends: the lines that are new, those that were stored, and those that are gone. */
export function changeSetOf(
  { account, lines }: MoneyDraft,
  { IO, TransNo }: Pick<MoneyKind, 'IO' | 'TransNo'>,
  BranchId: number,
  stored?: StoredMoney,
) {
  const kept = new Set(lines.map(({ Id }) => Id))
  return {
    BranchId,
    Master: {
      Id: stored?.Id,
      ModifiedCount: stored?.ModifiedCount,
      OtherFundsFundAccountId: account?.Id,
      IO,
      TransNo,
    },
    AddedItems: lines.filter(({ Id }) => !Id).map(writeLine),
    ModifiedItems: lines
      .filter(({ Id }) => Id)
      .map((line) => ({ ...writeLine(line), Id: line.Id })),
    DeletedItems: (stored?.lines ?? []).filter(({ Id }) => !kept.has(Id)).map(({ Id }) => ({ Id })),
  }
}

/** What has been entered on a sheet, put onto what others have made of it since. */
export const takenOver = (
  now: MoneyDraft,
  entered: MoneyDraft,
  before: MoneyDraft,
): MoneyDraft => ({
  account: entered.account?.Id === before.account?.Id ? now.account : entered.account,
  // Each project stands there once, even if only the answer to a save was lost.
  lines: enteredOnto(now.lines, entered.lines, before.lines, ({ project }) => project.Id),
})

const writeLine = ({ project, amount, memo }: MoneyLine) => ({
  DetailAmount: formatFloat(amount),
  OtherFundsProjectId: project.Id,
  OtherFundsProjectName: project.Name,
  Memo: memo,
})
