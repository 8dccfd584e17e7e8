/*
 * Follows dictated text from the input screen to the list of recognised goods, and on to the
 * requisition cart or the goods editor. dictate() does the common first part and leaves the list
 * on top; the tests then correct goods, move on and read the options that the next screen was
 * opened with. The form, cart, detail and editor are registered without a component, since only
 * their routes and options matter.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../../backend/testing'
import { back, open, redirect, relaunch, topScreen } from '@/common/wxp'
import { tap, textsOf } from '@/components2/shared/testing'
import { element, enter, isOn, runScreens, shown } from '@/kit/testing'
import VoiceInput from './voiceInput/voiceInput.vue'
import VoiceItemList from './voiceItemList/voiceItemList.vue'

const FORM = 'pages/pageRequire/requireGoodsAdd/requireGoodsAdd'
const DETAIL = 'pages/pageRequire/checkRequireDetail/checkRequireDetail'
const EDITOR = 'pages/pageGoods/goodsFilesNew/goodsFilesNew'
const CART = 'pages/pageRequire/requireGoodsCommit/requireGoodsCommit'
const { told } = runScreens({
  'pages/pageVoice/voiceInput/voiceInput': VoiceInput,
  'pages/pageVoice/voiceItemList/voiceItemList': VoiceItemList,
  [FORM]: undefined,
  [DETAIL]: undefined,
  [EDITOR]: undefined,
  [CART]: undefined,
})
/**
 * Handed to the input screen and expected unchanged at the cart, so the list in between has to
 * carry it along.
 */
const header = { BranchId: 2, shipping: { Id: 1, Name: '总部' }, ValidDate: '', Memo: '急' }

async function dictate(text: string) {
  await loggedInBackend()
  // The form becomes the bottom of the stack, which gives "back" a place to land after the
  // dictation.
  relaunch(FORM)
  await isOn(FORM)
  open('pages/pageVoice/voiceInput/voiceInput', { header })
  await enter('textarea', text)
  await tap('确定')
  await isOn('pages/pageVoice/voiceItemList/voiceItemList')
  await shown('件商品')
}

test('what was dictated becomes a requisition, once every quantity is known', async () => {
  await dictate('香蕉5斤，菠菜')
  await tap('下一步')
  await vi.waitUntil(() => told().length > 0)
  expect(told()).toEqual(['请先填写商品“菠菜”的数量'])
  // The screen takes no taps while a message is open.
  await vi.waitUntil(async () => {
    await tap('菠菜')
    return document.querySelector('.qv-count')
  })
  await element('[aria-label=数量]')
  await enter('[aria-label=数量]', '2')
  await tap('确定')
  await shown('数量 2')
  // Stays undefined until a screen with lines is on top, which is how the loops below know that
  // the cart was reached.
  const lines = () => topScreen()?.options.lines
  // A tap may come too early, so it is repeated: void turns its result into undefined, and
  // waitUntil tries again until lines() has a value.
  await vi.waitUntil(async () => lines() ?? void (await tap('下一步')))
  expect(topScreen()?.options.header).toEqual(header)
  // Five jin are 2.5 kilograms, so the banana comes out as 2.5, while the spinach has the 2 that
  // was typed.
  expect(lines()).toMatchObject([
    { ItemName: '香蕉', Qty: 2.5 },
    { ItemName: '菠菜', Qty: 2 },
  ])

  // Going back keeps the typed quantity, and the cart can be reached a second time.
  back()
  await shown('数量 2')
  await vi.waitUntil(async () => lines() ?? void (await tap('下一步')))
  // Once they are stored, nobody gets back to them and stores them again.
  redirect(DETAIL)
  await isOn(DETAIL)
  // Back from the detail passes over the list and the input screen and ends at the form.
  back()
  await isOn(FORM)
})

test('goods without a file can be filed on the way', async () => {
  await dictate('手工豆腐3块')
  expect(textsOf('.new')).toEqual(['新品'])
  await tap('手工豆腐')
  await element('.qv-count')
  await tap('确定')
  await isOn(EDITOR)
  expect(topScreen()?.options).toMatchObject({
    from: 'voiceItemAdd',
    item: { ItemName: '手工豆腐', UnitName: '块' },
  })
})

test('goods that the operator has corrected are not booked as what they were taken for', async () => {
  await dictate('香蕉5斤，菠菜2斤')
  await tap('香蕉')
  await element('[aria-label=品名]')
  await enter('[aria-label=品名]', '手工豆腐')
  await tap('确定')
  await isOn(EDITOR)
  // The new name drops the code of the banana; with the old code kept, tofu would be ordered as
  // bananas.
  expect(topScreen()?.options.item).toMatchObject({ ItemCode: '', ItemName: '手工豆腐' })
  back()
  await shown('件商品')
  expect(textsOf('.new')).toEqual(['新品'])
  await tap('下一步')
  await isOn(CART)
  // The tofu still has no file, so only the spinach goes on to the cart.
  expect(topScreen()?.options.lines).toMatchObject([{ ItemName: '菠菜' }])
})
