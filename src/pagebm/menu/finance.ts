/*
 * Describes the income and expense entries, closed on jn; neither has a right of its own, so any
 * finance grant gives both.
 */
import type { MenuRecords } from './record'

export const finance = {
  incomeNote: {
    name: '收入',
    icon: 'BanknoteArrowDown',
    path: '/pages/pageMoney/moneyOrder/moneyOrder?moneyType=1',
    open: ({ isJN }) => !isJN(),
  },
  expendNode: {
    name: '支出',
    icon: 'BanknoteArrowUp',
    path: '/pages/pageMoney/moneyOrder/moneyOrder?moneyType=2',
    open: ({ isJN }) => !isJN(),
  },
} satisfies MenuRecords
