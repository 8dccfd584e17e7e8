import { spawn } from 'node:child_process'
import { copyFileSync, mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { chromium, type Page, type Route } from 'playwright-core'
import { expect, onTestFinished } from 'vitest'
import { preview, type Plugin } from 'vite'
import { launchOldChromium } from '../../tests/phone'
import { findChromium } from '../../tools/chromium.mjs'
import { runsOldChromium } from '../../tools/oldChromium.mjs'
import { cache, JSON_CLASSES } from '../../tools/android/tools.mjs'

type Event = Record<string, unknown>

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

/** The back end may be given answers by the end of their path; to undefined ones it keeps silent. */
export async function startPhone(
  model: string,
  answers: Record<string, unknown> = {},
): Promise<Phone> {
  const server = await preview({
    build: { outDir: cache('web/www') },
    logLevel: 'warn',
    preview: { port: 0, open: false },
    plugins: [answering(answers)],
  })
  const backend = server.resolvedUrls?.local[0]?.replace(/\/$/, '')
  // Handheld scanners keep the web view that they came with.
  const isOld = model !== 'Phone' && runsOldChromium
  const browser = await (isOld ? launchOldChromium() : launchChromium())
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
  })
  context.setDefaultTimeout(20_000)
  const page = await context.newPage()

  const folder = mkdtempSync(join(tmpdir(), 'phone-'))
  copyFileSync('docs/app.webp', join(folder, 'photo'))
  const facts = {
    model,
    android: 34,
    folder,
    backend,
    package: process.env.PACKAGE_FILE,
  }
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
  onTestFinished(async () => {
    java.kill()
    await browser.close()
    await server.close()
  })

  const tell = (event: Event) => java.stdin.write(`${JSON.stringify(event)}\n`)
  const routes = new Map<number, Route>()
  const events: Event[] = []
  createInterface(java.stdout).on('line', (line) => {
    const event = JSON.parse(line) as Event
    void act(event).then((isDone) => isDone || events.push(event))
  })

  /** What the web view does by itself. */
  async function act({ crash, load, port, message, loaded }: Event): Promise<boolean> {
    if (crash) throw new Error(`The app has crashed: ${String(crash)}`)
    if (load) {
      // From one screen's address to another's, a browser wouldn't load anything.
      if (page.url() !== 'about:blank') await page.goto('about:blank')
      await page.goto(String(load))
    }
    if (port) await page.evaluate(openPort, String(port))
    else if (message) await page.evaluate(`fromPhone(${JSON.stringify(message)})`).catch(() => 0)
    else if (loaded) {
      const { id, status, type, content } = loaded as Record<string, string>
      const body = Buffer.from(content ?? '', 'base64')
      await routes.get(Number(id))?.fulfill({ status: Number(status), contentType: type, body })
    } else if (!load) return false
    return true
  }

  let lastId = 0
  await page.exposeFunction('toPhone', (message: string) => tell({ message }))
  await page.route('https://localhost/**', (route) => {
    const request = route.request()
    const isPage = request.isNavigationRequest() && request.frame() === page.mainFrame()
    if (isPage) tell({ started: request.url() })
    routes.set(++lastId, route)
    tell({ load: true, id: lastId, url: request.url(), isMain: isPage })
  })
  await page.route('https://shop.test/**', async (route) => {
    const url = route.request().url().replace('https://shop.test', String(backend))
    await route.fulfill({ response: await route.fetch({ url }) })
  })
  page.on('load', () => page.url() === 'about:blank' || tell({ finished: page.url() }))
  page.on('framenavigated', (frame) => frame === page.mainFrame() && tell({ visited: frame.url() }))
  page.on('filechooser', async (chooser) => {
    tell({ choose: true })
    await chooser.setFiles((await take('chosen'))['chosen'] as string[])
  })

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
    args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
  })

const answering = (answers: Record<string, unknown>): Plugin => ({
  name: 'answers',
  enforce: 'pre',
  configurePreviewServer({ middlewares }) {
    middlewares.use((request, response, next) => {
      const path = Object.keys(answers).find((end) => request.url?.endsWith(end))
      if (!path) next()
      else if (answers[path] !== undefined) response.end(JSON.stringify(answers[path]))
    })
  },
})

/** Hands the page a port as a web view does: in a message without a source. */
function openPort(data: string) {
  const { port1, port2 } = new MessageChannel()
  const shell = window as unknown as Record<'toPhone' | 'fromPhone', (text: string) => void>
  port1.addEventListener('message', (message) => shell.toPhone(String(message.data)))
  port1.start()
  shell.fromPhone = (text) => port1.postMessage(text)
  dispatchEvent(new MessageEvent('message', { data, ports: [port2] }))
}
