/*
 * Titles the supplier screens by route, and lets list and detail, but not the editor, be pulled
 * down.
 */
import type { ScreenDefinitions } from '@/common/wxp'

export const screens: ScreenDefinitions = {
  'pages/pageSupplier/supplierList/supplierList': { title: '供应商列表', pullDown: true },
  'pages/pageSupplier/supplierDetail/supplierDetail': {
    title: '供应商详情',
    bar: '#895df7',
    text: '#ffffff',
    pullDown: true,
  },
  'pages/pageSupplier/addSupplierType/addSupplierType': { title: '新增供应商' },
}
