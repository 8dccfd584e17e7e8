/** Goods that are counted more often than others, by the numbers that a search knows them by. */
export const designatedList = [
  { id: 4096, name: '日清商品' },
  { id: 64, name: '高值商品' },
  { id: 128, name: '交班盘点' },
]
