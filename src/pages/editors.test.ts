import { expect, test, vi } from 'vitest'
import { loggedInBackend, type tenants } from '../../backend/testing'
import { open, pause, relaunch, type Options } from '@/common/wxp'
import { tap } from '@/components2/shared/testing'
import { enter, field, runScreens } from '@/kit/testing'
import { getOperatorGrant } from '@/pagebm/operatorGrant'
import { getMemberDetail, memberUpdate } from '@/services/member'
import { editItemInfo, getGoodDetail, getSaveItemInfo } from '@/services/product'
import GoodsFiles from './pageGoods/goodsFiles/goodsFiles.vue'
import GoodsFilesNew from './pageGoods/goodsFilesNew/goodsFilesNew.vue'
import Editmember from './pageMarket/editmember/editmember.vue'

interface Editor {
  edition?: keyof typeof tenants
  route: string
  options: Options
  /** What is entered here, by the label of its field. */
  mine: [label: string, text: string]
  /** What a colleague saves while the editor stands open. */
  theirs: () => Promise<unknown>
  stored: () => Promise<unknown>
  both: object
}

const WATER = '6901000001001'
const water = { Id: 1, Code: WATER, Name: '清源天然矿泉水原味350ml' }
const goods = async () => (await getGoodDetail({ Id: 1 }))?.Data
const approvePrice = () => editItemInfo({ ...water, SalePrice: 9.9 })
const member = async () => (await getMemberDetail({ MemberId: 1 }))?.QvToolMemberDetails

const editors: Record<string, Editor> = {
  会员: {
    route: 'pages/pageMarket/editmember/editmember',
    options: { memberid: 1 },
    mine: ['电话', '13900000001'],
    theirs: () =>
      memberUpdate({
        MemberId: 1,
        Name: '王大明',
        Phone: '13800138000',
        Sex: 'M',
        Birthday: '1990-01-01',
      }),
    stored: member,
    both: { Name: '王大明', Phone: '13900000001' },
  },
  商品: {
    route: 'pages/pageGoods/goodsFilesNew/goodsFilesNew',
    options: { code: WATER, id: 1 },
    mine: ['助记码', 'WATER'],
    theirs: approvePrice,
    stored: goods,
    both: { Mnemonic: 'WATER', SalePrice: 9.9 },
  },
  商品长表: {
    route: 'pages/pageGoods/goodsFiles/goodsFiles',
    options: { code: WATER, id: 1 },
    mine: ['助记码', 'WATER'],
    theirs: approvePrice,
    stored: goods,
    both: { Mnemonic: 'WATER', SalePrice: 9.9 },
  },
  旧版商品长表: {
    edition: 'rt',
    route: 'pages/pageGoods/goodsFiles/goodsFiles',
    options: { code: WATER },
    mine: ['助记码', 'WATER'],
    theirs: () => getSaveItemInfo({ Item: { ...water, SalePrice: 9.9 } }),
    stored: goods,
    both: { Mnemonic: 'WATER', SalePrice: 9.9 },
  },
}

runScreens({
  'pages/pageGoods/goodsFiles/goodsFiles': GoodsFiles,
  'pages/pageGoods/goodsFilesNew/goodsFilesNew': GoodsFilesNew,
  'pages/pageMarket/editmember/editmember': Editmember,
})

test.each(Object.entries(editors))(
  '%s: a change is put into the record as a colleague has left it',
  async (_, { edition, route, options, mine: [label, text], theirs, stored, both }) => {
    relaunch('pages/home/home')
    await loggedInBackend(edition)
    await getOperatorGrant()
    open(route, options)
    await vi.waitFor(() => expect(field(label).value).not.toBe(''))
    await pause(0)
    await theirs()
    await enter(label, text)
    await tap('保存')
    await vi.waitFor(async () => expect(await stored()).toMatchObject(both))
  },
)
