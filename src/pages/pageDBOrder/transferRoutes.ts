import type { Options } from '@/common/wxp'

const area = 'pages/pageDBOrder'

export const routes = {
  orders: `${area}/dbOrderList/dbOrderList`,
  receipts: `${area}/dbShOrderList/dbShOrderList`,
  query: `${area}/dbOrderQuery/dbOrderQuery`,
  form: `${area}/dbOrderAdd/dbOrderAdd`,
  cart: `${area}/dbOrderCommit/dbOrderCommit`,
  pick: `${area}/dbOrderPick/dbOrderPick`,
  detail: `${area}/dbOrderDetail/dbOrderDetail`,
  success: `${area}/dbOrderSuccess/dbOrderSuccess`,
}

/** What the screens of a transfer are opened with, and hand on to each other. */
export interface TransferOptions extends Options {
  /** "DB" sends goods to another branch, "DBSH" is the receipt of those that have come. */
  orderType: 'DB' | 'DBSH'
  // Only the lists tell the names of the branches: of the one that ships, and of the one that gets.
  fhBranchName: string
  shBranchName: string
}
