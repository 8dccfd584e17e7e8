/*
 * Describes the goods entries: creating and editing items and styles, prices, promotions and
 * labels. Session switches and the edition decide which are open and, for promotions, which screen
 * is used. Entries without id, KeyId or apiName come with any grant in OperatorItemList.
 */
import type { MenuRecords, MenuState } from './record'

/**
 * Both the edition and the industry must fit. isOnlyVarsen is wider than it sounds: the tests
 * expect 款式新增 open on gw with IndustryId 42.
 */
const sellsStyles = ({ isOnlyVarsen, session }: MenuState) =>
  isOnlyVarsen() && [42, 49].includes(session.IndustryId)

export const goods = {
  goodsAdd: {
    apiName: 'ItemInsert',
    name: '商品新增',
    icon: 'PackagePlus',
    path: '/pages/pageGoods/goodsFilesNew/goodsFilesNew',
    open: ({ shopAddsGoods }) => shopAddsGoods(),
  },
  goodsFiles: {
    apiName: 'ItemEdit',
    name: '商品档案',
    icon: 'Package',
    path: '/pages/pageGoods/goodsEdit/goodsEdit',
  },
  goodsEliminate: {
    name: '商品淘汰',
    icon: 'PackageX',
    path: '/pages/pageGoods/goodsEdit/goodsEdit?type=eliminate',
    // Has no right of its own, so one grant for anything in this group is enough where the edition
    // allows it.
    open: ({ isOnlyVarsen, isMorvel }) => isOnlyVarsen() || isMorvel(),
  },
  goodsApprove: {
    name: '新品审核',
    icon: 'PackageCheck',
    path: '/pages/pageGoods/goodsApprove/goodsApprove',
    open: ({ isZB }) => isZB(),
  },
  goodsApply: {
    KeyId: 54,
    name: '新品申请',
    icon: 'PackageOpen',
    routeType: 14,
    path: '/pages/pageGoods/goodsApply/goodsApply',
  },
  styleAdd: {
    id: 2,
    name: '款式新增',
    icon: 'Shirt',
    path: '/pages/pageCloth/clothFiles/clothFiles',
    // Stricter than 款式编辑, though both share id 2: an operator in a shop that may not add goods can
    // still be offered editing.
    open: (state) => sellsStyles(state) && state.shopAddsGoods(),
  },
  styleEdit: {
    id: 2,
    name: '款式编辑',
    icon: 'SwatchBook',
    path: '/pages/pageCloth/clothEdit/clothEdit',
    open: sellsStyles,
  },
  priceAdjust: {
    id: 8,
    apiName: 'AdjustPrice',
    name: '调价',
    icon: 'BadgeJapaneseYen',
    routeType: 6,
    path: '/pages/pageAdjust/adjustOrder/adjustOrder',
  },
  promotion: {
    id: 16,
    name: '促销',
    icon: 'TicketPercent',
    // The same switch closes 电子海报 further down, so turning it on changes two entries.
    path: ({ session }) =>
      session.isUseNewPromotion
        ? '/pages/pagePromotion/promotionCenter/promotionCenter'
        : '/pages/pagePromotion/promotionList/promotionList',
    // Dalvo is the one edition that also needs isSaleModule; the other three are open without it.
    open: ({ isQuaden, isOnlyVarsen, isOnlyMorvel, isDalvo, session }) =>
      isQuaden() || isOnlyVarsen() || isOnlyMorvel() || (isDalvo() && session.isSaleModule),
  },
  passScaleOrder: {
    id: 131072,
    name: '传秤',
    icon: 'Scale',
    routeType: 8,
    path: '/pages/pageTransferScale/transferScaleOrder/transferScaleOrder',
    // Closed on jn whatever the module says. Dalvo needs isSaleModule, and the remaining editions
    // are open.
    open: ({ isJN, isDalvo, session }) => !isJN() && (!isDalvo() || session.isSaleModule),
  },
  labelOrder: {
    id: 262144,
    name: '标签',
    icon: 'Tag',
    routeType: 9,
    path: '/pages/pageTitle/titleOrderCommit/titleOrderCommit',
    // On rt this wins over both `open` and the grants, so even an operator with no grants sees it.
    // Elsewhere id 262144 is required.
    noControl: ({ isRt }) => isRt(),
  },
  discountLabelOrder: {
    KeyId: 56,
    name: '特价折扣标签',
    icon: 'DiamondPercent',
    routeType: 10,
    path: '/pages/pageDiscountLabel/discountLabelOrderCommit/discountLabelOrderCommit',
  },
  freshLabelOrder: {
    KeyId: 57,
    name: '生鲜优惠标签',
    icon: 'Carrot',
    routeType: 11,
    path: '/pages/pageFreshLabel/freshLabelOrderCommit/freshLabelOrderCommit',
  },
  poster: {
    KeyId: 68,
    name: '电子海报',
    icon: 'Image',
    routeType: 13,
    path: '/pages/pagePoster/template/template',
    open: ({ session }) => !session.isUseNewPromotion,
  },
  sameCityHotSale: {
    KeyId: 65,
    name: '同城热销',
    icon: 'Flame',
    routeType: 50,
    path: '/pages/pageCityHot/cityHot/cityHot',
  },
} satisfies MenuRecords
