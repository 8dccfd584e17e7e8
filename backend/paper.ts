/*
 * Lays a text out as a printer of fixed width would and shows the result as a web page. printOn
 * turns the text into lines of signs with widths and styles, which become both plain lines and the
 * HTML that showPaper later wraps, with a heading, for each printout.
 */
import { encodeGb18030 } from '../src/platform/gb18030'
import type { Printout } from './world'

interface Sign {
  text: string
  columns: number
  style: string
}

/**
 * A text as a printer with so many columns prints it: what takes two of them never splits, and a full
 * line goes on in the next one. Only the service for cloud printers knows tags.
 */
export function printOn(
  { name, columns }: { name: string; columns: number },
  text: string,
  hasTags = false,
): Printout {
  const lines: Sign[][] = [[]]
  // Kept across line breaks: a style lasts until its closing tag.
  const styles = new Set<string>()
  let room = columns
  const startLine = () => {
    lines.push([])
    room = columns
  }
  // With tags, a whole tag is tried before a single sign. The s flag lets the dot take line
  // breaks, the u flag keeps a sign beyond 16 bits in one piece, and an empty text yields null.
  for (const part of text.match(hasTags ? /<\/?\w+>|./gsu : /./gsu) ?? []) {
    if (part === '\n') startLine()
    else if (part.startsWith('</')) styles.delete(part.slice(2, -1))
    else if (part.length > 1 && part.startsWith('<')) styles.add(part.slice(1, -1))
    else if (part !== '\r') {
      // The byte length serves as the width: a Latin letter takes 1 column, a Chinese character 2.
      // With 32 columns and 31 letters written, a Chinese character no longer fits and opens the
      // next line.
      const width = encodeGb18030(part).length
      if (width > room) startLine()
      room -= width
      lines.at(-1)?.push({ text: part, columns: width, style: [...styles].join(' ') })
    }
  }
  return {
    printer: name,
    lines: lines.map((line) => line.map((sign) => sign.text).join('')),
    html: `<div class="ticket" style="width: ${columns}ch">${lines.map(draw).join('')}</div>`,
  }
}

const draw = (line: Sign[]) =>
  `<p>${line.map(({ text, columns, style }) => `<i class="wide${columns} ${style}">${escapeHtml(text)}</i>`).join('')}</p>`

/**
 * One pass over the text, so the ampersand that an escape brings in isn't escaped again.
 */
export const escapeHtml = (text: string) =>
  text.replaceAll(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** All that has been printed, the latest first. */
export const showPaper = (printouts: Printout[], head: string) => `<!doctype html>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<meta http-equiv="refresh" content="3">
<title>打印机</title>
<style>
  body { margin: 16px; font: 14px monospace; background: #d9d8e3 }
  main { display: flex; flex-wrap: wrap; align-items: start; gap: 16px }
  section { padding: 12px; background: #fff }
  h2 { margin: 0 0 12px; font-size: 12px; color: #6f6b80 }
  /* Marks every tenth column. */
  .ticket { background: repeating-linear-gradient(90deg, #0000 0 calc(10ch - 1px), #ddd 0 10ch) }
  p { min-height: 18px; margin: 0; white-space: pre }
  i { display: inline-block; width: 1ch; line-height: 18px; font-style: normal; text-align: center }
  .wide2 { width: 2ch }
  .BOLD { font-weight: bold }
  .HB { line-height: 36px; transform: scaleY(2) }
</style>
${head}
<main>${printouts
  .map(({ printer, html }) => `<section><h2>${escapeHtml(printer)}</h2>${html}</section>`)
  .toReversed()
  .join('')}</main>`
