/*
 * Describes the entries of the AI group as plain data, which the registry turns into tiles with a
 * tap. Those with a path open a screen, while the two with an action run whatever handler is
 * registered and otherwise end on the refusal screen.
 */
import type { MenuRecords } from './record'

export const ai = {
  OCRProductAdd: {
    name: '拍照建档',
    icon: 'Camera',
    routeType: 3,
    path: '/pages/pageGoods/goodsEdit/goodsEdit',
    tapOptions: { openPhotoDialog: '1' },
    // isVarsen covers morvel as well: the tests expect this entry open there once goods may be
    // added.
    open: ({ isVarsen, mayAddGoods }) => isVarsen() && mayAddGoods(),
  },
  OCRReceiveOrder: {
    id: 64,
    name: '拍照收货',
    icon: 'ScanText',
    routeType: 18,
    path: '/pages/pageReceive/receiveGoodsAdd/receiveGoodsAdd?from=OCRReceiveOrder',
  },
  voiceRequireOrder: {
    id: 256,
    name: '生鲜语音要货',
    icon: 'Mic',
    routeType: 23,
    path: '/pages/pageRequire/requireGoodsAdd/requireGoodsAdd?from=voiceRequireOrder',
    open: ({ isVarsen }) => isVarsen(),
  },
  aiAdviser: {
    name: 'AI管家',
    icon: 'Bot',
    tagIcon: 'Flame',
    action: 'handleAIAdviser',
  },
  aiCustomer: {
    name: 'AI客服',
    icon: 'Headset',
    action: 'handleAICustomer',
  },
} satisfies MenuRecords
