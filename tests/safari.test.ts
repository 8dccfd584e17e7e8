/*
 * Runs the app in Safari's engine and checks that what was entered outlasts the moment: an order
 * is read again after a reload, and a picture has to get an address other than its local preview.
 */
import { resolve } from 'node:path'
import { onTestFinished, test } from 'vitest'
import { runsSafari } from '../tools/safari.mjs'
import { serveApp } from '../tools/serve.mjs'
import { openSafari } from './safari'

test.runIf(runsSafari)("an order and a picture are kept in Safari's engine", async () => {
  const app = await serveApp()
  onTestFinished(app.close)
  const { open, reload, find, tap, type, choose } = await openSafari(app.address)
  await tap('轻触屏幕进入', '登录', '应用', '订货', '新增')
  await tap('请选择供应商', '杭州晨光食品批发有限公司', '确定', '手工录入')
  await tap('增加')
  await type('6901000005009')
  // The Enter that ends the typed code moves the focus by itself; without this wait, 12 could land
  // in the wrong field.
  await find(() => document.activeElement?.matches('[aria-label=数量]'))
  await type('12')
  await tap('保存单据')
  await find(() => document.body.innerText.includes('订单详情'))
  await reload()
  await find(() => /柠檬味550ml[^]*x12/.test(document.body.innerText))

  await open(`${app.address}#/pages/pageGoods/goodsFilesNew/goodsFilesNew`)
  await tap('商品图片')
  await choose('点击添加图片', resolve('public/icon.png'))
  await find(() => document.querySelector('[alt=商品图片]:not([src^=blob])'))
})
