import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { chromium, type FileChooser, type Page, type Route } from 'playwright-core'
import { beforeAll, expect, onTestFinished } from 'vitest'
import { preview, type Plugin } from 'vite'
import { launchOldChromium, logIn } from '../../tests/phone'
import { findChromium } from '../../tools/chromium.mjs'
import { runsOldChromium } from '../../tools/oldChromium.mjs'
import { cache, JSON_CLASSES } from '../../tools/android/tools.mjs'
import { pictureOf, readLine } from './codes'
import { behaveAsWebView, changeVisibility, openPort, playCameras } from './webView'

type Event = Record<string, unknown>

/** Goods of the shop, by the code that the phone's photos show. */
export const GOODS = '6901000005009'

/** A phone that runs the finished package: a plain Java plays Android, and a browser its web view. */
export interface Phone {
  page: Page
  /** Something happens to the phone. */
  tell(event: Event): void
  /** Waits for what the app does next in this respect, such as "opened". */
  heard(what: string): Promise<unknown>
  /** Answers the next question of this kind, as the operator would. */
  answer(what: string, answer: unknown): Promise<unknown>
}

let backend = ''
let answers: Record<string, unknown> = {}

const answering: Plugin = {
  name: 'answers',
  enforce: 'pre',
  configurePreviewServer({ middlewares }) {
    middlewares.use((request, response, next) => {
      const path = Object.keys(answers).find((end) => request.url?.endsWith(end))
      if (!path) next()
      else if (answers[path] !== undefined) response.end(JSON.stringify(answers[path]))
    })
  },
}

// All phones of a file share the back end: it takes longer to start than the rest of a phone.
beforeAll(async () => {
  const server = await preview({
    build: { outDir: cache('web/www') },
    logLevel: 'warn',
    preview: { port: 0, open: false },
    plugins: [answering],
  })
  backend = server.resolvedUrls?.local[0]?.replace(/\/$/, '') ?? ''
  return () => server.close()
})

/** The back end may be given answers by the end of their path; to undefined ones it keeps silent. */
export async function startPhone(
  model: string,
  ownAnswers: Record<string, unknown> = {},
  android = 34,
): Promise<Phone> {
  answers = ownAnswers
  // Handheld scanners keep the web view that they came with.
  const isOld = model !== 'Phone' && runsOldChromium
  const browser = await (isOld ? launchOldChromium() : launchChromium())
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
  })
  context.setDefaultTimeout(40_000)
  const page = await context.newPage()

  const folder = mkdtempSync(join(tmpdir(), 'phone-'))
  writeFileSync(join(folder, 'photo'), await pictureOf(GOODS))
  const facts = { model, android, folder, backend, package: process.env.PACKAGE_FILE }
  const java = spawn(
    'java',
    [
      ...Object.entries(facts).map(([name, value]) => `-D${name}=${value}`),
      // The classes of the package come before those that they were made of.
      '-cp',
      [cache('package.jar'), cache('phone'), JSON_CLASSES].join(':'),
      'phone.Played',
    ],
    { stdio: ['pipe', 'pipe', 'inherit'] },
  )
  let isOver = false
  onTestFinished(async () => {
    isOver = true
    await page.unrouteAll({ behavior: 'ignoreErrors' })
    await browser.close()
    java.kill()
    rmSync(folder, { recursive: true })
  })

  const tell = (event: Event) => java.stdin.write(`${JSON.stringify(event)}\n`)
  const routes = new Map<number, Route>()
  const events: Event[] = []
  createInterface(java.stdout).on('line', async (line) => {
    try {
      const event = JSON.parse(line) as Event
      if (!(await act(event))) events.push(event)
    } catch (error) {
      // The test may have ended in the middle of this.
      if (!isOver) throw error
    }
  })

  /** What the web view does by itself. */
  async function act(event: Event): Promise<boolean> {
    const { crash, load, restore, port, message, loaded, visibility } = event
    if (crash) throw new Error(`The app has crashed: ${String(crash)}`)
    if (load) {
      // From one screen's address to another's, a browser wouldn't load anything.
      if (page.url() !== 'about:blank') await page.goto('about:blank')
      await page.goto(String(load))
    }
    if (restore) await page.reload()
    else if (port) await page.evaluate(openPort, String(port))
    else if (visibility) await page.evaluate(changeVisibility, String(visibility))
    else if (message) {
      // The services in use name their files with whole addresses, some still by plain http.
      const text = String(message).replaceAll('"\\/backend', '"http:\\/\\/shop.test\\/backend')
      await page.evaluate(`fromPhone(${JSON.stringify(text)})`).catch(() => 0)
    } else if (loaded) {
      const { id, status, type, content } = loaded as Record<string, string>
      const body = Buffer.from(content ?? '', 'base64')
      await routes.get(Number(id))?.fulfill({ status: Number(status), contentType: type, body })
    } else if (!load) return false
    return true
  }

  let lastId = 0
  await page.exposeFunction('toPhone', (message: string) => tell({ message }))
  await page.exposeFunction('isGranted', async (resource: string) => {
    tell({ wish: `android.webkit.resource.${resource}`, origin: 'https://localhost' })
    return (await take('granted'))['granted']
  })
  await page.exposeFunction('readLine', readLine)
  await page.addInitScript(playCameras)
  await page.addInitScript(behaveAsWebView)
  await page.route('https://localhost/**', (route) => {
    const request = route.request()
    const isPage = request.isNavigationRequest() && request.frame() === page.mainFrame()
    if (isPage) tell({ started: request.url() })
    routes.set(++lastId, route)
    tell({ load: true, id: lastId, url: request.url(), isMain: isPage })
  })
  await page.route('https://shop.test/**', async (route) => {
    const url = route.request().url().replace('https://shop.test', backend)
    const response = await route.fetch({ url })
    // Playwright would let pages of all origins read the answer.
    const headers = { ...response.headers(), 'access-control-allow-origin': 'https://shop.test' }
    await route.fulfill({ response, headers })
  })
  await page.route(/^http:/, (route) => route.abort())
  page.on('load', () => page.url() === 'about:blank' || tell({ finished: page.url() }))
  page.on('framenavigated', (frame) => frame === page.mainFrame() && tell({ visited: frame.url() }))
  let lastChoice = Promise.resolve()
  // One closes before the next can open.
  page.on('filechooser', (chooser) => (lastChoice = lastChoice.then(() => choose(chooser))))

  async function choose(chooser: FileChooser) {
    const source = await chooser.element().getAttribute('capture')
    tell({ choose: true, isForCamera: source !== null })
    const files = (await take('chosen'))['chosen'] as string[]
    if (files.length > 0) await chooser.setFiles(files)
    // Older web views say nothing.
    else if (!isOld) await chooser.element().dispatchEvent('cancel')
  }

  async function take(what: string): Promise<Event> {
    await expect.poll(() => events.some((event) => what in event), { message: what }).toBe(true)
    const index = events.findIndex((event) => what in event)
    return events.splice(index, 1)[0] ?? {}
  }
  return {
    page,
    tell,
    heard: async (what) => (await take(what))[what],
    async answer(what, answer) {
      const { id, [what]: question } = await take(what)
      tell({ answer, id })
      return question
    },
  }
}

const launchChromium = () =>
  chromium.launch({
    executablePath: findChromium(),
    args: [
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      // Web views leave plain http as it is, and then refuse it.
      '--disable-features=AutoupgradeMixedContent',
    ],
  })

/** The same, once the owner of the shop has logged in. */
export async function startWork(...kind: Parameters<typeof startPhone>): Promise<Phone> {
  const phone = await startPhone(...kind)
  await logIn(phone.page)
  await phone.page.getByText('应用', { exact: true }).waitFor()
  return phone
}

/** Opens a screen with what its opener would pass, as a reload does. */
export const openScreen = (page: Page, route: string, options: object = {}) =>
  page.evaluate(
    ([to, passed]) => {
      history.pushState({ route: to, options: passed }, '', `#/${to}`)
      dispatchEvent(new PopStateEvent('popstate'))
    },
    [route, options] as const,
  )

/** As a phone does that is short of memory. */
export async function endPage({ page, tell }: Phone) {
  const comesBack = page.waitForEvent('load', () => page.url() !== 'about:blank')
  tell({ crash: true })
  await comesBack
}
