import { menuGroups, type MenuGroup } from '../src/pagebm/menu'
import { goodsOf, type Goods } from './goods'
import { ok, type Area, type Ask } from './server'
import type { Tenant } from './world'

/** What every photo shows and every recording says: some of the tenant's goods. */
const recognised = (tenant: Tenant) => goodsOf(tenant).goods.filter(({ Id }) => Id % 50 === 7)

const HEADERS = ['货号', '品名', '数量', '价格']

function readTable({ tenant }: Ask) {
  const lines = recognised(tenant).map(({ Code, Name, PurcPrice }) => [Code, Name, 12, PurcPrice])
  const cells = [HEADERS, ...lines].flatMap((line, row) =>
    line.map((words, column) => ({ words: String(words), rows: [row], columns: [column] })),
  )
  return ok({ words_region_list: [{ type: 'table', words_block_list: cells }] })
}

const itemOf = ({ Code, Name, UnitName, Specification, PurcPrice, SalePrice }: Goods) => ({
  itemname: Name,
  itemno: Code,
  barcode: Code,
  qty: '12',
  unit: UnitName,
  itemsize: Specification,
  price: String(PurcPrice),
  saleprice: String(SalePrice),
  amount: (12 * PurcPrice).toFixed(2),
})

/** A goods that isn't on file, for photos that are to create some. */
const unknown = {
  itemname: '手工米花糖250g',
  itemno: '6970000000019',
  barcode: '6970000000019',
  qty: '1',
  unit: '袋',
  itemsize: '250g',
  price: '7.2',
  saleprice: '12',
  amount: '7.2',
}

const readGoods = ({ tenant, params }: Ask<{ type?: string }>) =>
  ok({ itemlist: params.type ? [unknown] : recognised(tenant).map(itemOf) })

/** The function whose name is in the text; the longest one, when there are several. */
function findFunction(text: string) {
  const named = Object.values<MenuGroup>(menuGroups)
    .flatMap(({ records }) => Object.values(records))
    .filter(({ name, routeType }) => routeType && text.includes(name))
    .toSorted((a, b) => b.name.length - a.name.length)
  return ok({ routeType: named[0]?.routeType })
}

interface Check {
  Codes: string[]
  /** 1 also looks for names. */
  Mode?: number
}

function checkGoods({ tenant, params: { Codes, Mode } }: Ask<Check>) {
  const { goods } = goodsOf(tenant)
  return ok(
    Codes.map((MatchCode) => {
      const match = goods.find(
        ({ Code, Name }) => Code === MatchCode || (Mode === 1 && Name === MatchCode),
      )
      return { MatchCode, Id: match?.Id, Code: match?.Code ?? MatchCode, Name: match?.Name ?? '' }
    }),
  )
}

export const recognition: Area = {
  calls: {
    'api/v1/OCR/generaltable': readTable,
    'api/v1/ai/recogn': readGoods,
    'api/v1/ai/speechrecognition': readGoods,
    'api/v1/ai/speechrecognitionfunc': () => findFunction('打开收货'),
    'api/v1/ai/SpeechRecognitionFuncText': ({ params }: Ask<{ SpeechText: string }>) =>
      findFunction(params.SpeechText),
    'api/v1/Item/batchqueryitemid': checkGoods,
    'api/v1/Item/batchqueryitemidv2': checkGoods,
  },
}
