const area = 'pages/pageDIOrder'

export const routes = {
  list: `${area}/DIOrderList/DIOrderList`,
  query: `${area}/DIOrderQuery/DIOrderQuery`,
  form: `${area}/DIOrderAdd/DIOrderAdd`,
  quote: `${area}/DIOrderQuote/DIOrderQuote`,
  cart: `${area}/DIOrderCommit/DIOrderCommit`,
  /** Where a document is counted from the start that waits to be. */
  count: `${area}/DIXYOrderCommit/DIXYOrderCommit`,
  detail: `${area}/DIOrderDetail/DIOrderDetail`,
  success: `${area}/DIOrderSuccess/DIOrderSuccess`,
}
