/*
 * Checks that a removal waits for a slower write begun before it.
 */
import { expect, test } from 'vitest'
import { pause } from './dialogs'
import { remembered } from './remembered'

test('a secret that is still being kept doesn’t outlast its removal', async () => {
  const kept = new Map<string, string>()
  const store = remembered({
    get: async (name) => kept.get(name),
    async set(name, secret) {
      await pause(10)
      kept.set(name, secret)
    },
    async remove(name) {
      kept.delete(name)
    },
  })
  void store.set('login', 'token')
  // The write has its turn first and ends after 10 ms; a delete that overtook it would leave
  // "token" in kept.
  await store.remove('login')
  expect(await store.get('login')).toBeUndefined()
})
