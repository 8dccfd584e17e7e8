/**
 * Rounds amounts and their sums to two decimals, and gives 0 for a share of nothing.
 */
export const money = (amount: number) => Number(amount.toFixed(2))

export const sum = (amounts: number[]) => money(amounts.reduce((all, amount) => all + amount, 0))

export const ratio = (part: number, whole: number) => (whole ? part / whole : 0)
