import { expect, test } from 'vitest'
import { encodeGb18030 } from './gb18030'

test('texts become the bytes that receipt printers read', () => {
  expect([...encodeGb18030('A啊　')]).toEqual([0x41, 0xb0, 0xa1, 0xa1, 0xa1])
  // The yen sign that phones type, and what no printer has.
  const text = new TextDecoder('gb18030').decode(encodeGb18030('¥5 é😀€'))
  expect(text).toBe('￥5 é?€')
})
