/*
 * Gives the five screens of picture recognition their titles and one shared bar colour with white
 * text; the upload screen alone is marked for pulling down.
 */
import type { ScreenDefinitions } from '@/common/wxp'

const purple = { bar: '#895DF7', text: '#ffffff' } as const

export const screens: ScreenDefinitions = {
  'pages/pageOCR/OCRUploadImg/OCRUploadImg': { title: '图像识别', pullDown: true, ...purple },
  'pages/pageOCR/imageEdit/imageEdit': { title: '图片编辑', ...purple },
  'pages/pageOCR/OCRBind/OCRBind': { title: '图像识别绑定', ...purple },
  'pages/pageOCR/OCRItemList/OCRItemList': { title: '图像识别商品列表', ...purple },
  'pages/pageOCR/batchCreateSuccess/batchCreateSuccess': { title: '批量新增成功', ...purple },
}
