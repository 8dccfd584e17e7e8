/*
 * Checks that a tap on a tab only reports the state it stands for, and that the mark moves once
 * this very state is passed back as curNavState.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { showWidget, tap, textsOf } from '../shared/testing'
import QvNav from './qv-nav.vue'

test('the screen, not the tap, moves the mark', async () => {
  const onSwitchNavType = vi.fn()
  const { props } = showWidget(QvNav, { curNavState: { id: 0, name: '未审核' }, onSwitchNavType })
  const chosen = () => textsOf('[aria-selected=true]')
  await tap('已审核')
  expect(chosen()).toEqual(['未审核'])
  const [state] = onSwitchNavType.mock.lastCall ?? []
  expect(state).toEqual({ id: 1, name: '已审核' })
  props.curNavState = state
  await nextTick()
  expect(chosen()).toEqual(['已审核'])
})
