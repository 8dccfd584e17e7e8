/*
 * Mounts the web view screen and checks which window messages reach the getDsCloudPrintHtmlContent
 * broadcast, when a frame appears and with which sandbox, and which addresses become its src. show
 * builds a screen from a url and an isTrusted option, and returns the app along with the frame so
 * that a test can unmount it.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { eventOn } from '@/common/broadcast'
import { createChannel } from '@/platform/screens/channel'
import { createScreen } from '@/platform/screens/screen'
import { screenKey } from '@/platform/screens/useScreen'
import WebView from './webview.vue'

const PRINT_PAGE = 'https://print.example/page?id=1'

function show(url: string, isTrusted: unknown = true) {
  // Outside the document, where the frame loads nothing.
  const page = document.createElement('div')
  const place = { route: 'pages/webview/webview', options: { url, title: '云打印', isTrusted } }
  const app = createApp(WebView)
  app.provide(
    screenKey,
    createScreen(place, {}, createChannel()[1], () => undefined),
  )
  app.mount(page)
  return { frame: page.querySelector('iframe'), app }
}

test('only the page that is shown hands over what a cloud printer prints', () => {
  const heard = vi.fn()
  eventOn('getDsCloudPrintHtmlContent', heard)
  const { frame, app } = show(PRINT_PAGE)
  const source = {} as Window
  // A frame outside the document has no window, so it gets one here that a message can name as its
  // source.
  Object.defineProperty(frame, 'contentWindow', { value: source })
  const origin = 'https://print.example'
  const data = [{ DSPrint: true, data: '<p>1</p>' }]
  const post = (message: object) =>
    dispatchEvent(new MessageEvent('message', { source, origin, data, ...message }))

  // Each of these differs from the accepted message in one field. In the third, the entry marked
  // DSPrint comes second, which isn't enough.
  post({ source: window })
  post({ origin: 'https://other.example' })
  post({ data: [{ data: '<p>2</p>' }, ...data] })
  post({ data: null })
  expect(heard).not.toHaveBeenCalled()
  post({})
  expect(heard.mock.calls).toEqual([['<p>1</p>']])
  app.unmount()
  // The count stays at one, so the listener on the window must go with the screen.
  post({})
  expect(heard).toHaveBeenCalledOnce()
})

test('a link shows only pages of the own servers, whatever it says, and away from the app', () => {
  expect(show(PRINT_PAGE, 'true').frame).toBeNull()
  // The text 'true' still shows an own page, but sandboxed without allow-same-origin, so its
  // scripts can't reach the app. The boolean leaves the attribute out, hence null; undefined would
  // mean no frame.
  const sandboxes = ['true', true].map((isTrusted) =>
    show('/backend/files/a.html', isTrusted).frame?.getAttribute('sandbox'),
  )
  expect(sandboxes).toEqual(['allow-scripts allow-forms', null])
})

test.each([
  [PRINT_PAGE, PRINT_PAGE],
  ['/backend/files/a.html', new URL('/backend/files/a.html', location.href).href],
  ['javascript:alert(1)', undefined],
  ['data:text/html,<script>', undefined],
  ['http://', undefined],
  ['', undefined],
])('%s is shown as %s', (url, shown) => {
  // The src property gives the resolved address, so a relative path is compared with its full
  // form. It is undefined where no frame was rendered.
  expect(show(url).frame?.src).toBe(shown)
})
