/** What phones type and printers don't know, and what stands for it. */
const SUBSTITUTES: Record<string, string> = { '¥': '￥' }

let codes: Map<string, [number, number]> | undefined

/** The bytes that printers take a text in. What has neither one byte nor two prints as "?". */
export function encodeGb18030(text: string): Uint8Array<ArrayBuffer> {
  codes ??= twoByteCodes()
  const known = codes
  return Uint8Array.from(
    [...text].flatMap((sign) => {
      const code = sign.charCodeAt(0)
      return code < 0x80 ? code : (known.get(SUBSTITUTES[sign] ?? sign) ?? '?'.charCodeAt(0))
    }),
  )
}

/** Browsers only decode this encoding: here they decode every code once. */
function twoByteCodes() {
  const pairs: [number, number][] = []
  for (let first = 0x81; first <= 0xfe; first++) {
    for (let second = 0x40; second <= 0xfe; second++) {
      if (second !== 0x7f) pairs.push([first, second])
    }
  }
  const signs = new TextDecoder('gb18030').decode(Uint8Array.from(pairs.flat()))
  // The wide blank has two codes, of which older printers know the first.
  return new Map(pairs.map((pair, index) => [signs.charAt(index), pair] as const).toReversed())
}
