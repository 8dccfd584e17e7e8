/*
 * Proves that a right to begin something is enough to finish it. For every edition and operator,
 * each row of the table gets a session holding that one right, and the menu, the form's access
 * check and any further condition are asked in turn. The outcomes are gathered as letters per
 * edition, written in the notation of the table and compared with it, so a form that opens but
 * leads nowhere shows up as a difference.
 */
import { expect, test } from 'vitest'
import { loggedInBackend, tenants } from '../../backend/testing'
import { initWarehouseList } from '@/bll/branch'
import { fileGoods } from '@/bll/recognition/newGoods'
import { session } from '@/common/session'
import { mayFile } from '@/kit/goodsFile/opening'
import { admits } from '@/pagebm/access'
import { getDefaultMenusObject, isOffered } from '@/pagebm/authority'
import { menuGroups, type MenuKey } from '@/pagebm/menu'
import { getOperatorGrant } from '@/pagebm/operatorGrant'

/**
 * Their order is the order in which a row of the table must list its editions.
 */
const editions = Object.keys(tenants) as (keyof typeof tenants)[]
/** The owner in the head office, a manager, a clerk, and a franchisee. */
const operators = { O: '1001', M: '1002', C: '1003', F: '1004' }
const cake = {
  Code: '6970',
  Name: '米花糖',
  UnitName: '袋',
  PurcPrice: 7,
  SalePrice: 12,
  VendorId: 2,
}

/** What decides about the end, where that isn't the right to open the form. */
const ends: Partial<Record<MenuKey, () => boolean | Promise<boolean>>> = {
  // The form may open while adding goods is still refused, so the question is asked without a
  // code, as for new goods.
  goodsAdd: () => mayFile({ mode: 'add', code: '' }),
  OCRProductAdd: () => fileGoods([cake]),
  async switchOrder() {
    // The list has to be loaded first. Moving stock takes two warehouses, so a single one is no
    // way to the end.
    await initWarehouseList()
    return session.warehouseList.length > 1
  },
}

/** The operator's only right is that to this entry of the menu. */
function holdOnly(key: MenuKey) {
  // An entry without an id counts as 0, and one without an apiName is granted by its name.
  const { group, id: Id = 0, KeyId, apiName, name } = getDefaultMenusObject()[key]
  const held = [{ Id, KeyId, Name: apiName ?? name }]
  // Replaces the whole grant, so the rights from the row before are gone. The right goes into the
  // list that the entry's group reads.
  session.operatorGrant = { Code: 0, Data: null, [menuGroups[group].grants]: held }
}

/** Whether the menu leads to this form, and "!" where that doesn't lead to the end. */
async function wayTo(form: string, key: MenuKey) {
  // Three checks come before the end: the entry is offered and its path lies in the form's area,
  // the edition uses it, and the form admits the operator. Failing one gives undefined, which
  // differs from '', the plain success.
  const entry = getDefaultMenusObject()[key]
  const { path = '', useType } = entry
  // pageGoods/goodsEdit splits into the area pageGoods and the screen goodsEdit, and the route
  // repeats the latter: pages/pageGoods/goodsEdit/goodsEdit.
  const [area = '', screen] = form.split('/')
  const isOnMenu = isOffered(entry, session.operatorGrant) && path.includes(`/${area}/`)
  if (!isOnMenu || !useType.includes(Number(session.tenantType))) return undefined
  if (!(await admits({ route: `pages/${form}/${screen}`, options: {} }))) return undefined
  // A key without an entry in ends gives undefined, which isn't false, so such a form counts as
  // leading to the end.
  return (await ends[key]?.()) === false ? '!' : ''
}

/**
 * Each way that begins something: the right to it, its form, and where that right alone leads to the
 * end. Letters tell for whom, unless it is for all operators.
 */
const ways: [key: MenuKey, form: string, where: string][] = [
  ['goodsAdd', 'pageGoods/goodsFilesNew', 'varsen morvel quaden:O rt dalvo clothing:OMC'],
  ['OCRProductAdd', 'pageGoods/goodsEdit', 'varsen morvel quaden:O dalvo clothing:OMC'],
  ['styleAdd', 'pageCloth/clothFiles', 'clothing:OMC'],
  ['priceAdjust', 'pageAdjust/orderAdd', 'all'],
  ['costPriceAdjust', 'pageAdjustCostPrice/costOrderAdd', 'all'],
  ['promotion', 'pagePromotion/promotionCenterSheetAdd', 'quaden dalvo'],
  ['passScaleOrder', 'pageTransferScale/transferOrderAdd', 'all'],
  [
    'OCRReceiveOrder',
    'pageReceive/receiveGoodsAdd',
    'varsen:OMF morvel:OMF quaden:OMF rt dalvo:OMF clothing:OMF',
  ],
  ['voiceRequireOrder', 'pageRequire/requireGoodsAdd', 'varsen morvel quaden dalvo clothing'],
  [
    'purchaseOrder',
    'pagePOSheet/buyOrderAdd',
    'varsen:OMF morvel:OMF quaden:OMF rt dalvo:OMF clothing:OMF',
  ],
  [
    'receiveOrder',
    'pageReceive/receiveGoodsAdd',
    'varsen:OMF morvel:OMF quaden:OMF rt dalvo:OMF clothing:OMF',
  ],
  [
    'returnOrder',
    'pageReturn/returnGoodsAdd',
    'varsen:OMF morvel:OMF quaden:OMF rt dalvo:OMF clothing:OMF',
  ],
  ['requireOrder', 'pageRequire/requireGoodsAdd', 'all'],
  ['transferOrder', 'pageDOOrder/DOOrderAdd', 'quaden'],
  ['transferOrder', 'pageDBOrder/dbOrderAdd', 'varsen morvel clothing'],
  ['transferReceiveOrder', 'pageDIOrder/DIOrderAdd', 'quaden'],
  ['deliveryOrder', 'pagePsApply/psApplyAdd', 'all'],
  ['stockCountOrder', 'pagetnInventory/inventoryListAdd', 'all'],
  ['inventoryBatch', 'pagetnInventory/inventoryCode', 'all'],
  ['stockInOrder', 'pageStock/stockOrderAdd', 'all'],
  ['switchOrder', 'pageSwitch/switchOrderAdd', 'quaden'],
  ['JGOrder', 'pageJG/JGOrderAdd', 'varsen'],
  ['BSOrder', 'pageBS/BSOrderAdd', 'varsen morvel quaden dalvo clothing'],
  ['LSOrder', 'pageLSOrder/LSOrderAdd', 'varsen morvel quaden dalvo clothing'],
  [
    'wholesaleOrder',
    'pagePfOrder/pfOrderAdd',
    'varsen:OMF morvel:OMF quaden:OMF rt dalvo:OMF clothing:OMF',
  ],
  [
    'wholesaleSaleOrder',
    'pagePfSaleOrder/pfSaleOrderAdd',
    'varsen:OMF morvel:OMF quaden:OMF rt dalvo:OMF clothing:OMF',
  ],
  [
    'wholesaleReturnOrder',
    'pagePfReturnOrder/pfReturnOrderAdd',
    'varsen:OMF morvel:OMF quaden:OMF rt dalvo:OMF clothing:OMF',
  ],
  ['incomeNote', 'pageMoney/moneyOrderCommit', 'all'],
]

test('whatever can be begun can be gone to its end', async () => {
  const found = ways.map((): string[] => [])
  for (const edition of editions) {
    // One string per row, begun anew for each edition, to which the operators add their letters in
    // the order O, M, C, F.
    const who = ways.map(() => '')
    for (const [letter, operator] of Object.entries(operators)) {
      const backend = await loggedInBackend(edition, operator)
      backend.isKind = true
      // A chain that lets no franchise store add goods.
      if (edition === 'clothing') session.isFranchiseeAddItems = 'N'
      await getOperatorGrant()
      for (const [index, [key, form]] of ways.entries()) {
        // Must come before wayTo, which reads the grant from the session.
        holdOnly(key)
        const way = await wayTo(form, key)
        // A dead end adds its mark too: an owner who is stopped there leaves O!, which no row of
        // the table contains.
        if (way !== undefined) who[index] += letter + way
      }
    }
    for (const [index, letters] of who.entries()) {
      // All four letters shorten to the edition's name; OMC on clothing becomes clothing:OMC. An
      // edition where nobody gets through is left out.
      if (letters) found[index]?.push(letters === 'OMCF' ? edition : `${edition}:${letters}`)
    }
  }
  const all = editions.join(' ')
  const told = ways.map(([key, form], index) => {
    const where = found[index]?.join(' ')
    // A row that holds for every operator in every edition is written as all, like in the table.
    return [key, form, where === all ? 'all' : where]
  })
  // Comparing whole rows keeps the key and the form beside each difference.
  expect(told).toEqual(ways)
})
