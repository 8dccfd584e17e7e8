const area = 'pages/pagePOSheet'

/** Also known to the links that suppliers get. */
export const routes = {
  list: `${area}/buyOrder/buyOrder`,
  query: `${area}/buyorderQuery/buyorderQuery`,
  form: `${area}/buyOrderAdd/buyOrderAdd`,
  cart: `${area}/buyOrderCommit/buyOrderCommit`,
  detail: `${area}/checkOrderDetail/checkOrderDetail`,
  success: `${area}/orderSuccess/orderSuccess`,
}
