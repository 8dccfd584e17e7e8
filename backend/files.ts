/*
 * Answers with finished responses rather than data: drawn SVG pictures for goods and two short
 * HTML pages of legal text.
 */
import type { Area, Ask } from './server'

const COLOURS = ['#e8f1ff', '#fdeee0', '#e9f8ef', '#f6ebff', '#fff6d9']

/** A picture of a pack, in a colour of its own. */
function pack({ params }: Ask<{ Id: string }>): Response {
  // The remainder of the id picks one of five colours, so 7 and 12 look the same. The small
  // picture is the very same drawing.
  const colour = COLOURS[Number.parseInt(params.Id, 10) % COLOURS.length]
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400" viewBox="0 0 100 100"><rect width="100" height="100" fill="${colour}"/><rect x="30" y="18" width="40" height="64" rx="6" fill="#fff" stroke="#895df7" stroke-width="3"/><path d="M38 42h24M38 52h16" stroke="#895df7" stroke-width="3" stroke-linecap="round"/></svg>`
  return new Response(svg, { headers: { 'content-type': 'image/svg+xml' } })
}

function page(title: string, text: string): Response {
  const html = `<!doctype html><meta name="viewport" content="width=device-width"><h1>${title}</h1><p>${text}</p>`
  // The charset is stated here because the markup names none and the texts are Chinese.
  return new Response(html, { headers: { 'content-type': 'text/html; charset=utf-8' } })
}

export const files: Area = {
  calls: {},
  openCalls: {
    'goods/{Id}.svg': pack,
    'goods/{Id}_small.svg': pack,
    'agreement/user.html': () => page('用户协议', '这里是用户协议的正文。'),
    'agreement/privacy.html': () => page('隐私政策', '这里是隐私政策的正文。'),
  },
}
