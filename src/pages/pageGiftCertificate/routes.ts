/*
 * Registers the certificate screens by path, all with a purple bar and white text. List, query and
 * editor share one title, while the screens for choosing goods, categories and branches have their
 * own. Only the list turns on pullDown.
 */
import type { ScreenDefinitions } from '@/common/wxp'

const purple = { bar: '#895DF7', text: '#ffffff' } as const
const certificates = { title: '礼券', ...purple }

export const screens: ScreenDefinitions = {
  'pages/pageGiftCertificate/GiftCertificateList/GiftCertificateList': {
    ...certificates,
    pullDown: true,
  },
  'pages/pageGiftCertificate/GiftCertificateQuery/GiftCertificateQuery': certificates,
  'pages/pageGiftCertificate/GiftCertificateAdd/GiftCertificateAdd': certificates,
  'pages/pageGiftCertificate/GiftCertificateItem/GiftCertificateItem': {
    title: '选择商品',
    ...purple,
  },
  'pages/pageGiftCertificate/GiftCertificateCategory/GiftCertificateCategory': {
    title: '选择类别',
    ...purple,
  },
  'pages/pageGiftCertificate/GiftCertificateBranch/GiftCertificateBranch': {
    title: '选择门店',
    ...purple,
  },
}
