import { TenantType } from '../src/common/enums'
import { ok, refuse, type Area, type Ask } from './server'

/** Only the newer back end's editions have AI; it says no more than no to the others. */
const addressOf =
  (page: string) =>
  ({ tenant }: Ask) =>
    tenant.edition === TenantType.rt ? refuse('') : ok(`/backend/files/ai/${page}.html?from=app`)

const escaped = (text: unknown) => String(text).replaceAll('&', '&amp;').replaceAll('<', '&lt;')

/** A greeting, and whatever the app hands to the page. */
const page =
  (title: string, greeting: string) =>
  ({ params }: Ask) => {
    const given = Object.entries(params).map(
      ([name, value]) => `<dt>${escaped(name)}</dt><dd>${escaped(value)}</dd>`,
    )
    const html = `<!doctype html><meta name="viewport" content="width=device-width">
      <style>body { font-family: sans-serif; color: #1f1d2b } dt { color: #6f6b80 } dd { margin: 0 0 12px; overflow-wrap: anywhere }</style>
      <h1>${title}</h1><p>${greeting}</p><dl>${given.join('')}</dl>`
    return new Response(html, { headers: { 'content-type': 'text/html; charset=utf-8' } })
  }

export const ai: Area = {
  calls: {
    'api/v1/AIReport/getreportanalysisurl': addressOf('adviser'),
    'api/v1/aicustomer/url': addressOf('customer'),
  },
  openCalls: {
    'ai/adviser.html': page('AI管家', '您好，想了解哪方面的经营情况？'),
    'ai/customer.html': page('AI客服', '您好，请问有什么可以帮您？'),
  },
}
