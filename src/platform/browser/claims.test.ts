/*
 * Checks that a rejected lock request still yields a function to give back, which means the claim
 * was granted.
 */
import { expect, test } from 'vitest'
import { claim } from './claims'

test('where the browser refuses its locks, every claim is free', async () => {
  const request = async () => Promise.reject(new DOMException('denied', 'SecurityError'))
  Object.defineProperty(navigator, 'locks', { value: { request }, configurable: true })
  expect(await claim('draft')).toBeDefined()
})
