/*
 * Checks the wording of what is printed, on sheet tickets and on clothing labels. For tickets, one
 * made-up sheet goes through the ticket of three sheet families, becomes printer text and is read
 * back as rows by printOn. For labels, goods with a distinct value in each property go through
 * labelOf and labelCommands, and the captions with their values are picked out of the commands.
 * Because the values differ, a property printed under another's caption shows up as a mismatch.
 */
import { expect, test } from 'vitest'
import { printOn } from '../../backend/paper'
import { loggedInBackend, type tenants } from '../../backend/testing'
import type { DocumentLine } from '@/bll/product'
import { labelCaptions } from '@/common/labelData'
import { labelOf } from '@/kit/label/labelOf'
import type { SheetFamily, StoredSheet } from '@/kit/sheet/family'
import { shipment } from './pageDOOrder/shipment'
import { labelCommands } from './pageLabelPrint/labelLayout'
import { ticketText } from './pageLabelPrint/ticketPrint/ticketText'
import { wholesaleSale } from './pagePfSaleOrder/sale'
import { receipt } from './pageReceive/receipt'

// No two fields are alike.
const header = {
  Id: 1,
  Status: 1,
  SheetNo: 'SE-7',
  BranchName: '文三路店',
  DBranchName: '城西店',
  WarehouseName: '冷藏仓库',
  VendorName: '晨光供货',
  VendorCode: 'G03',
  CustomerName: '向阳小卖部',
  CustomerCode: 'K04',
  CustomerPhone: '13900000005',
  CustomerAddress: '古墩路6号',
  WorkerName: '马超',
  ApproverName: '赵云',
  SumNoPayAmount: 321.5,
  Memo: '尽早送到',
  ApproveDate: '2026-03-08T10:00:00',
}
/**
 * Price times Qty is Amount, 2.5 * 4 = 10. The sheet has this one line, so its totals are 10.00
 * and 4 as well.
 */
const line = {
  Id: 1,
  ItemId: 2,
  ItemName: '纯牛奶',
  ItemCode: '690',
  Price: 2.5,
  Qty: 4,
  Amount: 10,
  OtherQty: 3,
  UnitName: '箱',
  ProductionDate: '2026-01-02',
  Memo: '轻放',
}

// A slash stands for the end of a printed row, and the test splits on it again, so the grouping
// into strings is just for reading. No expected row may contain a slash of its own.
test.each<[string, keyof typeof tenants, () => unknown, string[]]>([
  [
    '收货单',
    'quaden',
    () => receipt,
    [
      '千禾连锁便利店/文三路店/采购收货: SE-7/单据状态：已审核/收货仓库：冷藏仓库',
      '供应商: G03/晨光供货/经手人: 马超/日期: 2026-03-08',
      '1.纯牛奶/690 2.50 * 4 10.00/赠送3',
      '合计金额： 10.00/合计数量： 4',
    ],
  ],
  [
    '批发销售单',
    'dalvo',
    () => wholesaleSale,
    [
      '江南副食批发/文三路店/批发销售: SE-7/单据状态：已审核',
      '客户: K04/向阳小卖部/客户电话：13900000005/客户地址：古墩路6号',
      '业务员: 马超/制单人: 赵云/日期: 2026-03-08',
      '1.纯牛奶【箱】/690 2.50 * 4 10.00/生产日期：2026-01-02/赠送3/备注：轻放',
      '合计数量： 4/合计金额： 10.00',
      '累计欠款：321.5/备注: 尽早送到',
    ],
  ],
  [
    '配送出库单',
    'quaden',
    shipment,
    [
      '千禾连锁便利店/总部/调拨单: SE-7/单据状态：已审核',
      '发货门店：文三路店/收货门店：城西店/发货仓库：冷藏仓库/日期: 2026-03-08',
      '纯牛奶/690 2.50 * 4 10.00',
      '合计金额： 10.00/合计数量： 4',
    ],
  ],
])('the ticket of a %s says who gets what', async (_, edition, family, expected) => {
  // The login comes before family() is called, as the name on the ticket's first row is in neither
  // the header nor the line.
  await loggedInBackend(edition)
  const sheet = { header, lines: [line] } as unknown as StoredSheet
  const ticket = (family() as SheetFamily).detail.ticket?.(sheet)
  const text = ticket ? ticketText(ticket, { columns: 48, footer: [] }) : ''
  const { lines } = printOn({ name: '', columns: 48 }, text)
  // Padding between columns doesn't count, but the order of the rows does: a caption and an amount
  // set far apart read as "合计金额： 10.00".
  const read = lines
    .map((one) => one.trim().replaceAll(/ +/g, ' '))
    // Without rules, headings and the time of printing.
    .filter((one) => one && !/^-+$|品名 |:\d\d:\d\d$/.test(one))
  expect(read).toEqual(expected.join('/').split('/'))
})

/** What a label calls them. */
const fields = {
  Name: '品名',
  ItemCode: '货号',
  UnitName: '单位',
  Specification: '规格',
  ValidityDays: '保质期',
  VendorCode: '供应商编码',
  Producer: '产地',
  StyleCode: '款号',
  StyleName: '款式',
  ColorName: '花色',
  SizeName: '尺码',
  Material: '材质',
  Lining: '里料',
  Fabric: '面料',
  SafetyStandard: '安全标准',
  ExecutiveStandard: '执行标准',
  Description: '说明',
}
const prices = {
  SalePrice: '档案售价',
  VipPrice: '会员价',
  VipPrice2: '会员价2',
  VipPrice3: '会员价3',
  VipPrice4: '会员价4',
  VipPrice5: '会员价5',
  SpecialPrice: '特价',
  TradePrice: '批发价',
  LabelPrice: '吊牌价',
}
const days = { ProductionDate: '生产日期', BeginDate: '特价开始日期', EndDate: '特价结束日期' }

test('a label says each thing of a piece of clothing in its place', async () => {
  await loggedInBackend('clothing')
  // Makes triples of property, caption and value. The index starts anew for each table, so the
  // texts run from F0 to F16, the prices from 11.00 to 19.00 and the days from 2026-01-01 to
  // 2026-01-03.
  const valued = (names: object, valueOf: (index: number) => string) =>
    Object.entries(names).map(([name, caption], index) => [name, caption, valueOf(index)] as const)
  const all = [
    ...valued(fields, (index) => `F${index}`),
    ...valued(prices, (index) => `${11 + index}.00`),
    ...valued(days, (index) => `2026-01-0${index + 1}`),
  ]
  const goods = Object.fromEntries(all.map(([name, , value]) => [name, value]))
  const place = { left: 1, top: 1, width: '1', height: '1', fontSizeXMult: 1, fontSizeYMult: 1 }
  // One text element for each known caption, so a caption that is missing from the three tables
  // above also turns up in the result if it prints a value.
  const data = Object.entries(labelCaptions).map(([id, content]) => ({
    ...place,
    id,
    content,
    type: 'text' as const,
    showFieldName: true,
    isRotation: false,
  }))
  const paper = { pageWidth: '40', pageHeight: '30', bline: '2', moveWidth: 100, moveHeight: 100 }
  const template = { ...paper, id: '', name: '', pageType: 1, priceType: 1, data }
  const commands = labelCommands(labelOf(goods as unknown as DocumentLine), template)
  // Takes quoted strings with a caption, a colon and a value. Other quoted arguments of the
  // commands have no such colon and drop out.
  const read = [...commands.matchAll(/"([^":]+:[^"]+)"/g)].map(([, text]) => text)
  const expected = all.map(([, caption, value]) => `${caption}:${value}`)
  // The current date changes from day to day and is left out. Both sides are sorted, since the
  // order of the elements isn't what is tested.
  expect(read.filter((text) => !text?.startsWith('当前日期')).toSorted()).toEqual(
    expected.toSorted(),
  )
})
