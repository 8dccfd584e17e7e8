const area = 'pages/pageDIOrder'

export const routes = {
  list: `${area}/DIOrderList/DIOrderList`,
  query: `${area}/DIOrderQuery/DIOrderQuery`,
  form: `${area}/DIOrderAdd/DIOrderAdd`,
  cart: `${area}/DIOrderCommit/DIOrderCommit`,
  detail: `${area}/DIOrderDetail/DIOrderDetail`,
  success: `${area}/DIOrderSuccess/DIOrderSuccess`,
}

export const quoteRoute = `${area}/DIOrderQuote/DIOrderQuote`
/** Where a document is counted from the start that waits to be. */
export const countRoute = `${area}/DIXYOrderCommit/DIXYOrderCommit`
