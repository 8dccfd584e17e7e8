/**
 * Holds the paths of the requisition screens for the sheet family and its tests. The screen
 * definitions in routes.ts repeat them as literal keys, so both must change together.
 */
const area = 'pages/pageRequire'

export const routes = {
  list: `${area}/requireGoods/requireGoods`,
  query: `${area}/requireGoodsQuery/requireGoodsQuery`,
  form: `${area}/requireGoodsAdd/requireGoodsAdd`,
  cart: `${area}/requireGoodsCommit/requireGoodsCommit`,
  detail: `${area}/checkRequireDetail/checkRequireDetail`,
  success: `${area}/requireSuccess/requireSuccess`,
  paid: `${area}/paySuccess/paySuccess`,
}
