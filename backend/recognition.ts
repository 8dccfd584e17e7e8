/*
 * Answers calls that read pictures, listen to recordings or look up codes. Pictures go through
 * `paperIn`, which yields a paper with columns and lines; one call tells it as table cells, the
 * other as goods. Speech is the text found behind a marker in the recording, and is matched with
 * goods or with functions of the menu. `checkGoods` turns codes, and names if asked, into goods.
 */
import { menuGroups, type MenuGroup } from '../src/pagebm/menu'
import { readSentences } from '../src/bll/recognition/sentences'
import { goodsOf } from './goods'
import { paperIn } from './papers'
import { ok, refuse, type Area, type Ask } from './server'

const unreadable = () => refuse('未能识别图片内容，请重新拍照')

type Picture = Ask<{ file: File }>

async function readTable({ tenant, params }: Picture) {
  const paper = await paperIn(params.file, tenant)
  if (!paper) return unreadable()
  // A paper that was found can still carry a refusal with its own text; the general one is for
  // pictures without a paper.
  if (paper.refusal) return refuse(paper.refusal)
  // The headings become row 0. Each line is read in the order of `paper.columns`, so cells and
  // headings stay aligned.
  const rows = [
    paper.columns.map(([, heading]) => heading),
    ...paper.lines.map((line) => paper.columns.map(([column]) => line[column])),
  ]
  // Each cell carries its position as lists of one row and one column. Two columns and three lines
  // make 8 cells, headings included.
  const cells = rows.flatMap((texts, row) =>
    texts.map((words, column) => ({ words, rows: [row], columns: [column] })),
  )
  return ok({ words_region_list: [{ type: 'table', words_block_list: cells }] })
}

async function readGoods({ tenant, params }: Picture) {
  const paper = await paperIn(params.file, tenant)
  if (!paper) return unreadable()
  if (paper.refusal) return refuse(paper.refusal)
  // Totals have no name.
  const lines = paper.lines.filter(({ name }) => name)
  return ok({
    itemlist: lines.map((line) => ({
      itemname: line.name,
      itemno: line.code,
      barcode: line.code,
      qty: line.qty,
      unit: line.unit,
      itemsize: line.size,
      price: line.price,
      saleprice: line.salePrice,
      amount: line.amount,
    })),
  })
}

/** What was said: whoever tries the app out has written it down at the end of the recording. */
const heardIn = async ({ file }: { file: File }) => (await file.text()).split('\nsaid:')[1] ?? ''

async function hearGoods({ tenant, params }: Picture) {
  const { goods, units } = goodsOf(tenant)
  const names = units.map(({ Name }) => Name)
  // A recording without the marker counts as an empty text. The tenant's unit names are passed
  // along for splitting the sentences.
  const said = readSentences(await heardIn(params), names)
  return ok({
    itemlist: said.map(({ name, qty, unit }) => {
      // An exact name goes first; otherwise an earlier goods whose longer name contains the words
      // would win. If neither fits, the spoken name is returned without an `itemno`.
      const match =
        goods.find(({ Name }) => Name === name) ?? goods.find(({ Name }) => Name.includes(name))
      return { itemname: match?.Name ?? name, itemno: match?.Code, qty, unit }
    }),
  })
}

/** The function whose name is in the text; the longest one, when there are several. */
function findFunction(text: string) {
  // Menu records without a `routeType` are left out, since there would be nothing to open. Sorting
  // by length keeps a short name from winning over a longer one that contains it.
  const named = Object.values<MenuGroup>(menuGroups)
    .flatMap(({ records }) => Object.values(records))
    .filter(({ name, routeType }) => routeType && text.includes(name))
    .toSorted((a, b) => b.name.length - a.name.length)
  // No match is still a success, only with an undefined `routeType`.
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
    Codes.flatMap((MatchCode) => {
      // One code can belong to several goods and then gives a row for each. `MatchCode` in the
      // rows ties them to the question, as positions do not.
      const matches = goods.filter(
        ({ Code, Name, Codes: others }) =>
          Code === MatchCode || others.includes(MatchCode) || (Mode === 1 && Name === MatchCode),
      )
      // A code without a match keeps a row, with an empty name and no `Id`, so that the caller can
      // show what was not found.
      if (matches.length === 0) return [{ MatchCode, Code: MatchCode, Name: '' }]
      return matches.map(({ Id, Code, Name }) => ({ MatchCode, Id, Code, Name }))
    }),
  )
}

export const recognition: Area = {
  calls: {
    'api/v1/OCR/generaltable': readTable,
    'api/v1/ai/recogn': readGoods,
    'api/v1/ai/speechrecognition': hearGoods,
    'api/v1/ai/speechrecognitionfunc': async ({ params }: Picture) =>
      findFunction(await heardIn(params)),
    'api/v1/ai/SpeechRecognitionFuncText': ({ params }: Ask<{ SpeechText: string }>) =>
      findFunction(params.SpeechText),
    'api/v1/Item/batchqueryitemid': checkGoods,
    'api/v1/Item/batchqueryitemidv2': checkGoods,
  },
}
