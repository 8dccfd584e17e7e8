/*
 * Gives the screens of income and expenses all that differs between the two: names, document
 * codes, routes and list requests. `moneyKind` builds this from a type, and `useMoneyKind` reads
 * that type from the screen's options and sets the title as well.
 */
import { useBar, useOptions } from '@/common/wxp'
import { deleteIncomeOrExpend, getIncomeOrExpendList, type MoneyType } from '@/services/otherFunds'

const kinds = {
  1: { name: '收入', TransNo: 'FI', IO: '+' },
  2: { name: '支出', TransNo: 'FO', IO: '-' },
} as const

export type MoneyKind = ReturnType<typeof moneyKind>

/** Income and expenses: one set of screens, told apart by the option `moneyType`. */
export function moneyKind(moneyType: MoneyType) {
  const { name, TransNo, IO } = kinds[moneyType]
  // The type travels in the route, so that the screen opened by it finds its kind again.
  const route = (screen: string) => `pages/pageMoney/${screen}/${screen}?moneyType=${moneyType}`
  return {
    moneyType,
    title: name,
    TransNo,
    IO,
    name: `${name}单`,
    routes: {
      list: route('moneyOrder'),
      query: route('moneyOrderQuery'),
      form: route('moneyOrderCommit'),
      detail: route('moneyOrderDetail'),
      success: route('moneyOrderSuccess'),
    },
    points: {
      list: `${name}单单据列表`,
      query: '收入/支出单单据查询条件',
      detail: `${name}单详情`,
      success: `${name}单成功页`,
    },
    list: {
      load: (query: Omit<Parameters<typeof getIncomeOrExpendList>[0], 'TransNo'>) =>
        getIncomeOrExpendList({ ...query, TransNo }),
      remove: ({ Id }: { Id: number }) => deleteIncomeOrExpend({ Master: { Id } }),
    },
  }
}

/** For the screens: the kind that they show, whose name they bear. */
export function useMoneyKind(title = '') {
  const { moneyType } = useOptions<{ moneyType: MoneyType | `${MoneyType}` }>()
  // Links give "2" as text. Whatever isn't 2, even a missing option, means income.
  const kind = moneyKind(Number(moneyType) === 2 ? 2 : 1)
  useBar().title = kind.title + title
  return kind
}
