/**
 * Names the shipment screens by their task, so that callers need no paths; the keys serve as the
 * family's `routes`.
 */
const area = 'pages/pageDOOrder'

export const routes = {
  list: `${area}/DOOrderList/DOOrderList`,
  query: `${area}/DOOrderQuery/DOOrderQuery`,
  form: `${area}/DOOrderAdd/DOOrderAdd`,
  quote: `${area}/DOOrderQuote/DOOrderQuote`,
  cart: `${area}/DOOrderCommit/DOOrderCommit`,
  pick: `${area}/DOOrderPick/DOOrderPick`,
  detail: `${area}/DOOrderDetail/DOOrderDetail`,
  success: `${area}/DOOrderSuccess/DOOrderSuccess`,
}
