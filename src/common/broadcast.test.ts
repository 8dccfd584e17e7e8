/*
 * Checks that an event reaches only those who listened when it was sent.
 */
import { expect, test } from 'vitest'
import { eventEmit, eventOn } from './broadcast'

test('a listener that listens again hears the next event, not the same one', () => {
  const heard: unknown[] = []
  const listen = () => {
    const stop = eventOn('picked', (goods) => {
      stop()
      heard.push(goods)
      // The limit ends the test even if new listeners heard the same event.
      if (heard.length < 9) listen()
    })
  }
  listen()
  eventEmit('picked', 'apples')
  expect(heard).toEqual(['apples'])
  eventEmit('picked', 'pears')
  expect(heard).toEqual(['apples', 'pears'])
})
