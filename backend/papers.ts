/*
 * Makes sample paper documents and recognises them again in a photograph. showPapers sends a page
 * that draws the papers as pictures, with their rows and a QR code holding MARK and the paper's
 * key; paperIn finds that code in a picture and looks the key up in papersOf. The printed rows are
 * never read: what comes back is built afresh from the tenant's goods, so the keys must stay the
 * same between drawing and reading.
 */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { encode } from 'uqr'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import { goodsOf, type Goods } from './goods'
import type { Area, Ask } from './server'
import type { Tenant } from './world'

/** A line as it is printed. */
interface Line {
  /**
   * All fields are text, numbers too, because a paper may say '模糊' or '3.5O' where a number
   * belongs.
   */
  code: string
  name: string
  size: string
  qty: string
  unit: string
  price: string
  amount: string
  salePrice: string
}

type Column = keyof Line

interface Paper {
  title: string
  /**
   * The key picks the field of a Line, the heading is what gets drawn. So '货号' and '商品条码' both
   * stand above code.
   */
  columns: [Column, heading: string][]
  lines: Line[]
  /** Why nobody can read it. */
  refusal?: string
}

const DELIVERED: Paper['columns'] = [
  ['code', '货号'],
  ['name', '品名'],
  ['qty', '数量'],
  ['unit', '单位'],
  ['price', '单价'],
  ['amount', '金额'],
]

/**
 * The changes win over what the goods give, but nothing is worked out again from them: whoever
 * changes the price has to pass the amount that shall stand beside it, as the line in boxes does.
 */
const lineOf = (
  { Code, Name, Specification, UnitName, PurcPrice, SalePrice }: Goods,
  qty: number,
  changes: Partial<Line> = {},
): Line => ({
  code: Code,
  name: Name,
  size: Specification,
  qty: String(qty),
  unit: UnitName,
  price: String(PurcPrice),
  amount: (qty * PurcPrice).toFixed(2),
  salePrice: String(SalePrice),
  ...changes,
})

/**
 * The amount is for the fixed quantity of 20: a price of 7.2 gives 144.00. The price has to be a
 * plain number, while salePrice is copied as it stands and may be '1,280' or '12.8O'.
 */
const fresh = (code: string, name: string, price: string, salePrice: string): Line => ({
  code,
  name,
  size: '250g',
  qty: '20',
  unit: '袋',
  price,
  amount: (20 * Number(price)).toFixed(2),
  salePrice,
})

/** What can be photographed, by the mark in the code on each paper. */
function papersOf(tenant: Tenant): Record<string, Paper> {
  const { goods } = goodsOf(tenant)
  // The 0 stands for the first goods with MeasureFlag Z, the other numbers are ids. The cast
  // promises that all five exist; if one were absent, building any of the papers would fail.
  const [water, tea, juice, soda, fruit] = [1, 7, 15, 27, 0].map((id) =>
    id ? goods.find(({ Id }) => Id === id) : goods.find(({ MeasureFlag }) => MeasureFlag === 'Z'),
  ) as [Goods, Goods, Goods, Goods, Goods]
  const rice = fresh('6970000000019', '手工米花糖250g', '7.2', '12')
  // The price of one box: at 3 a piece and a PackFactor of 12 it is 36, and ten boxes come to
  // 360.00.
  const boxed = soda.PurcPrice * soda.PackFactor
  return {
    delivery: {
      title: '送货单',
      columns: DELIVERED,
      lines: [
        lineOf(water, 24),
        lineOf(soda, 10, { unit: '箱', price: boxed.toFixed(2), amount: (10 * boxed).toFixed(2) }),
        lineOf(fruit, 5, { unit: '斤', price: '4.5', amount: '22.50' }),
        // The same goods once more.
        lineOf(water, 6),
        lineOf(tea, 12, { amount: '99.00' }),
        lineOf(juice, 0, { qty: '模糊', amount: '' }),
        rice,
      ],
    },
    page2: {
      title: '送货单（第2页）',
      columns: DELIVERED,
      lines: [lineOf(water, 12, { price: '9.9', amount: '118.80' }), lineOf(juice, 6)],
    },
    headings: {
      title: '配货清单',
      columns: [
        ['name', '商品名称'],
        ['code', '商品条码'],
        ['price', '进货价'],
        ['qty', '商品数量'],
      ],
      // Two goods that the paper calls the same.
      lines: [lineOf(tea, 8, { name: '茶饮料' }), lineOf(juice, 4, { name: '茶饮料' })],
    },
    smudged: {
      title: '送货单（价格不清）',
      columns: [
        ['code', '商品编码'],
        ['name', '货品名称'],
        ['unit', '计量单位'],
        ['qty', '数 量'],
        ['price', '单价（元）'],
        ['amount', '金 额（元）'],
      ],
      lines: [
        lineOf(water, 2, { unit: '箱', price: '1,036.00', amount: '2,072.00' }),
        lineOf(soda, 24, { price: '3.5O', amount: '84.00' }),
        lineOf(tea, 12, { price: '赠品', amount: '' }),
        lineOf(juice, 24, { price: '36.00/箱', amount: '' }),
        {
          ...lineOf(fruit, 0),
          code: '合 计',
          name: '',
          unit: '',
          qty: '62',
          price: '',
          amount: '',
        },
      ],
    },
    goods: {
      title: '新品目录',
      columns: [
        ['code', '货号'],
        ['name', '品名'],
        ['size', '规格'],
        ['unit', '单位'],
        ['price', '进价'],
        ['salePrice', '售价'],
      ],
      lines: [rice, fresh('6970000000026', '桂花芝麻糕250g', '9.5', '15.8'), lineOf(water, 1)],
    },
    smudgedGoods: {
      title: '新品目录（价格不清）',
      columns: [
        ['code', '货号'],
        ['name', '品名'],
        ['price', '进价'],
        ['salePrice', '售价'],
      ],
      lines: [
        fresh('6970000000040', '陈年花雕礼盒', '860', '1,280'),
        fresh('6970000000057', '芝麻核桃糕250g', '9.5', '12.8O'),
      ],
    },
    loss: {
      title: '新品目录（亏本价）',
      columns: [
        ['code', '货号'],
        ['name', '品名'],
        ['price', '进价'],
        ['salePrice', '售价'],
      ],
      lines: [fresh('6970000000033', '红豆薏米饼250g', '8', '6')],
    },
    blurred: {
      title: '模糊的单据',
      columns: [['name', '品名']],
      lines: [],
      refusal: 'The image is not supported or the image quality is poor',
    },
  }
}

// Left to itself, the library would fetch its code from a server of others.
const library = createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm')
/**
 * The copy gives the file's bytes a buffer of their own, since a Node buffer may be a window onto
 * a larger one.
 */
const overrides = () => ({ wasmBinary: new Uint8Array(readFileSync(library)).buffer })

/** What the text of a code begins with that stands on a paper. */
const MARK = 'paper:'

/** The paper in a picture, if it shows one: read as phones read codes. */
export async function paperIn(picture: File, tenant: Tenant): Promise<Paper | undefined> {
  // Has to come before the first reading, which would otherwise load the code by itself.
  prepareZXingModule({ overrides: overrides() })
  // A picture that can't be decoded counts as one without codes, so the caller gets undefined
  // instead of an error.
  const found = await readBarcodes(new Uint8Array(await picture.arrayBuffer()), {
    formats: ['QRCode'],
  }).catch(() => [])
  const text = found.map((code) => code.text).find((code) => code.startsWith(MARK))
  // The text 'paper:delivery' leads to the key delivery. Without a marked code the key is '',
  // which no paper has, so the answer is undefined.
  return papersOf(tenant)[text?.slice(MARK.length) ?? '']
}

/** Runs on the page: each paper becomes a picture that can be saved. */
const DRAW = `
for (const { title, code, rows } of papers) {
  const canvas = document.createElement('canvas')
  canvas.width = 1200
  canvas.height = 380 + 64 * rows.length
  const pen = canvas.getContext('2d')
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.fillStyle = '#000'
  pen.font = '56px sans-serif'
  pen.fillText(title, 40, 140)
  const size = Math.floor(260 / code.length)
  code.forEach((line, y) => line.forEach((isDark, x) => {
    if (isDark) pen.fillRect(900 + x * size, 30 + y * size, size, size)
  }))
  pen.font = '28px sans-serif'
  rows.forEach((row, y) => row.forEach((text, x) => {
    const width = 1120 / row.length
    pen.fillText(text, 40 + x * width, 360 + y * 64, width - 16)
  }))
  const link = document.createElement('a')
  link.download = title + '.png'
  link.href = canvas.toDataURL('image/png')
  const picture = new Image()
  picture.src = link.href
  link.append(picture)
  document.body.append(link)
}`

/** All tenants begin with the same goods. */
function showPapers({ world }: Ask) {
  const [tenant] = world.tenants
  // The headings are the first row, followed by the lines in the same column order. The code's
  // data is a grid of dark and light squares without a border; the white canvas around it serves
  // as one.
  const papers = Object.entries(tenant ? papersOf(tenant) : {}).map(
    ([mark, { title, columns, lines }]) => ({
      title,
      code: encode(MARK + mark, { border: 0 }).data,
      rows: [
        columns.map(([, heading]) => heading),
        ...lines.map((line) => columns.map(([column]) => line[column])),
      ],
    }),
  )
  // DRAW begins with a line break, which ends the const statement before its loop.
  const html = `<!doctype html><meta name="viewport" content="width=device-width"><title>单据样张</title>
    <style>body { font-family: sans-serif; background: #eee } img { width: 100%; max-width: 800px; margin: 8px 0 }</style>
    <p>点击图片保存，或用手机拍照。</p><script>const papers = ${JSON.stringify(papers)}${DRAW}</script>`
  return new Response(html, { headers: { 'content-type': 'text/html; charset=utf-8' } })
}

export const papers: Area = { calls: {}, openCalls: { 'papers.html': showPapers } }
