/*
 * Checks that `getQrCode` turns the service's lower-case reply into the usual envelope, with a
 * usable picture address.
 */
import { expect, test, vi } from 'vitest'
import { loggedInBackend } from '../../backend/testing'
import { platform } from '@/common/wxp'
import { getQrCode } from './officialAccount'

// "/9j/4AAQ" begins with a slash as a path does, so known picture beginnings must win. "Qk0+AAAA"
// matches none and falls back to png.
test.each([
  ['/9j/4AAQ', 'data:image/jpeg;base64,/9j/4AAQ'],
  ['UklGRh4A', 'data:image/webp;base64,UklGRh4A'],
  ['Qk0+AAAA', 'data:image/png;base64,Qk0+AAAA'],
  ['/codes/1.png', '/codes/1.png'],
  ['data:image/gif;base64,R0lG', 'data:image/gif;base64,R0lG'],
  ['', ''],
])('the code %j is the picture %j', async (data, address) => {
  await loggedInBackend()
  const body = JSON.stringify({ code: 0, data })
  vi.spyOn(platform.http, 'send').mockResolvedValue({ status: 200, body })
  expect(await getQrCode()).toMatchObject({ Code: 0, Data: address })
})
