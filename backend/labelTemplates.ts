/*
 * Keeps each tenant's label templates and lists, adds, replaces and deletes them. A tenant starts
 * with built-in templates, made from a few layouts, and later calls change that same array.
 * Templates are held with lower-case field names and told with capitalised ones, so the conversion
 * happens only on the way out in list.
 */
import type { LabelElement, LabelViewConfig } from '../src/common/labelTemplate'
import { labelCaptions, type LabelField } from '../src/common/labelData'
import { perTenant } from './goods'
import { ok, refuse, type Area, type Ask } from './server'
import { CLOTHING } from './world'

interface Row {
  LabelId: string
  LabelName: string
  LabelContent: LabelViewConfig
}

/** Some tenants have as many as they may, or none. */
const counts: Record<string, number> = { '80002': 20, '80006': 0 }
/**
 * Bounds both the seeded templates and what add accepts.
 */
const MOST = 20

/**
 * Fills in what most elements share; more is spread last, so it can replace any default. The id
 * 'extra' has no caption of its own and begins with empty content.
 */
const element = (
  id: LabelField | 'extra',
  left: number,
  top: number,
  more: Partial<LabelElement> = {},
): LabelElement => ({
  id,
  content: id === 'extra' ? '' : labelCaptions[id],
  type: 'text',
  left,
  top,
  width: '61.00',
  height: '24.00',
  fontSizeXMult: 1,
  fontSizeYMult: 1,
  showFieldName: false,
  isRotation: false,
  ...more,
})

/**
 * Spread first into each layout, which lets folded set its own pageType and priceType.
 */
const paper = { pageType: 2, priceType: 1, bline: '2' }

/**
 * The move sizes keep the page's proportions with 650 as the longer side: 650 * 30 / 40 = 487.5,
 * held as 487. This layout also serves for the numbered templates that fill a tenant up.
 */
const priceTag: LabelViewConfig = {
  ...paper,
  id: '1700000000001',
  name: '货架价签',
  pageWidth: '40',
  pageHeight: '30',
  moveWidth: 650,
  moveHeight: 487,
  data: [
    element('name', 12, 10),
    element('specification', 12, 42, { showFieldName: true }),
    element('price', 12, 76, { fontSizeXMult: 2, fontSizeYMult: 2 }),
    element('unitName', 220, 100),
    element('code', 12, 150, { type: 'barcode', fontSizeXMult: 0.5, fontSizeYMult: 0.8 }),
  ],
}

/** Hangs over the edge of a shelf: its upper half stands upside down. */
const folded: LabelViewConfig = {
  ...paper,
  id: '1700000000002',
  name: '双面对折价签（冷柜）',
  pageWidth: '60',
  pageHeight: '40',
  moveWidth: 650,
  moveHeight: 433,
  screenWidth: 375,
  pageType: 1,
  priceType: 2,
  data: [
    element('name', 248, 60, { isRotation: true }),
    element('price', 200, 20, { isRotation: true, fontSizeXMult: 2, fontSizeYMult: 2 }),
    element('name', 16, 118),
    element('price', 16, 140, { fontSizeXMult: 2, fontSizeYMult: 2 }),
    element('code', 240, 142, { type: 'qrcode' }),
  ],
}

const tag: LabelViewConfig = {
  ...paper,
  id: '1700000000003',
  name: '吊牌',
  pageWidth: '40',
  pageHeight: '60',
  moveWidth: 433,
  moveHeight: 650,
  data: [
    element('styleCode', 12, 12, { showFieldName: true }),
    element('colorName', 12, 44, { showFieldName: true }),
    element('sizeName', 12, 76, { showFieldName: true }),
    element('fabric', 12, 108, { showFieldName: true }),
    element('labelPrice', 12, 150, { fontSizeXMult: 2, fontSizeYMult: 2 }),
    element('extra', 12, 280, { content: '合格证' }),
  ],
}

const rowOf = (LabelContent: LabelViewConfig): Row => ({
  LabelId: LabelContent.id,
  LabelName: LabelContent.name,
  LabelContent,
})

/**
 * Clothing tenants know three layouts and others two. Copies of the price tag fill the list up to
 * 20, and then it is cut to the tenant's count: 20 for 80002, none for 80006, and just the known
 * ones elsewhere. The cut needs ?? because a count of 0 must stand.
 */
const templatesOf = perTenant(({ code, industry }): Row[] => {
  const known = [priceTag, folded, ...(industry === CLOTHING ? [tag] : [])].map(rowOf)
  const further = Array.from({ length: MOST - known.length }, (_, index) =>
    rowOf({ ...priceTag, id: String(1700000001000 + index), name: `价签${index + 1}` }),
  )
  return [...known, ...further].slice(0, counts[code] ?? known.length)
})

/**
 * Reaches only the top level: pageWidth becomes PageWidth, while objects inside keep their names.
 */
const withCapitals = (record: object) =>
  Object.fromEntries(
    Object.entries(record).map(([name, value]) => [
      name.charAt(0).toUpperCase() + name.slice(1),
      value as unknown,
    ]),
  )

function list({ tenant }: Ask) {
  return ok(
    templatesOf(tenant).map((row) => ({
      ...row,
      LabelContent: {
        ...withCapitals(row.LabelContent),
        Data: row.LabelContent.data.map(withCapitals),
      },
    })),
  )
}

function add({ tenant, params: { Templates } }: Ask<{ Templates: Row[] }>) {
  const rows = templatesOf(tenant)
  // All or nothing: with 18 kept, two more fit, while three are refused together.
  if (rows.length + Templates.length > MOST) return refuse(`标签模板不能超过${MOST}个`)
  if (Templates.some(({ LabelId }) => rows.some((row) => row.LabelId === LabelId))) {
    return refuse('标签模板已存在')
  }
  // Contents are stored as sent, so they need a lower-case data array, or list can't map over it.
  rows.push(...Templates)
  return ok()
}

/**
 * Gives -1 for an unknown id. Edit and remove must check this, as splice(-1, 1) would delete the
 * last template.
 */
const find = ({ tenant, params }: Ask<{ Id: string }>) =>
  templatesOf(tenant).findIndex(({ LabelId }) => LabelId === params.Id)

function edit(ask: Ask<{ Id: string } & Omit<Row, 'LabelId'>>) {
  const { Id: LabelId, LabelName, LabelContent } = ask.params
  const index = find(ask)
  if (index < 0) return refuse('标签模板不存在')
  // Puts a new row in the slot and doesn't alter the old one, whose content object may be a
  // built-in layout shared with other tenants.
  templatesOf(ask.tenant)[index] = { LabelId, LabelName, LabelContent }
  return ok()
}

function remove(ask: Ask<{ Id: string }>) {
  const index = find(ask)
  if (index < 0) return refuse('标签模板不存在')
  templatesOf(ask.tenant).splice(index, 1)
  return ok()
}

export const labelTemplates: Area = {
  calls: {
    'qvtool/labeltemplate/Get': list,
    'qvtool/labeltemplate/Add': add,
    'qvtool/labeltemplate/Edit': edit,
    'qvtool/labeltemplate/Delete': remove,
  },
}
