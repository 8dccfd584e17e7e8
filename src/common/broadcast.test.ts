import { expect, test } from 'vitest'
import { eventEmit, eventOnce } from './broadcast'

test('a listener that listens again hears the next event, not the same one', () => {
  const heard: unknown[] = []
  const listen = () =>
    eventOnce('picked', (goods) => {
      heard.push(goods)
      if (heard.length < 9) listen()
    })
  listen()
  eventEmit('picked', 'apples')
  expect(heard).toEqual(['apples'])
  eventEmit('picked', 'pears')
  expect(heard).toEqual(['apples', 'pears'])
})
