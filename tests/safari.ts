import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { createServer, type AddressInfo } from 'node:net'
import { createInterface } from 'node:readline'
import { onTestFinished, vi } from 'vitest'

/** An element of the page: its id, under a name that the driver's protocol gives it. */
type Found = Record<string, string>

const ENTER = '\uE007'
const PHONE = { x: 0, y: 0, width: 375, height: 812 }
/** The browser shares the processor with all other tests. */
const PATIENCE = { timeout: 30_000, interval: 50 }

/** Opens a page in Safari's engine until the test ends. */
export async function openSafari(address: string) {
  let browser = await startDriver()

  async function send<Answer>(path: string, body: object): Promise<Answer> {
    const answer = await fetch(browser + path, { method: 'POST', body: JSON.stringify(body) })
    const { value } = (await answer.json()) as { value: Answer }
    if (!answer.ok) throw new Error(`${path}: ${JSON.stringify(value)}`)
    return value
  }

  // With bars of its own, the window would be wider than a phone.
  const options = { args: ['--automation', '--full-screen', '--user-agent=iPhone'] }
  const capabilities = { alwaysMatch: { 'webkitgtk:browserOptions': options } }
  const { sessionId } = await send<{ sessionId: string }>('', { capabilities })
  browser += `/${sessionId}`
  onTestFinished(async () => void (await fetch(browser, { method: 'DELETE' })))
  await send('/window/rect', PHONE)
  const open = (url: string) => send('/url', { url })
  await open(address)

  const run = <Answer>(script: (name: string) => Answer, name = '') =>
    send<Answer>('/execute/sync', {
      script: `return (${String(script)})(...arguments)`,
      args: [name],
    })

  /** Runs a function in the page until it returns something. */
  const find = <Answer>(script: (name: string) => Answer, name?: string) =>
    vi
      .waitUntil(() => run(script, name), PATIENCE)
      .catch((error) => {
        throw new Error(`Not found: ${name ?? String(script)} (${error})`)
      })

  const act = (element: unknown, action: string, body = {}) =>
    send(`/element/${Object.values(element as Found)[0]}/${action}`, body)

  async function tap(...names: string[]) {
    for (const name of names) await act(await find(findControl, name), 'click')
  }

  return {
    open,
    find,
    reload: () => send('/refresh', {}),
    tap,
    /** Types as fast as a scanner, and ends with Enter. */
    type(text: string) {
      const keys = [...text, ENTER].flatMap((value) =>
        ['keyDown', 'keyUp'].map((type) => ({ type, value })),
      )
      return send('/actions', { actions: [{ type: 'key', id: 'keyboard', actions: keys }] })
    },
    /** Chooses a file where a tap on this control asks for one. */
    async choose(name: string, file: string) {
      // The driver would close the picker as soon as it opens.
      await run(() => void (HTMLInputElement.prototype.click = () => undefined))
      await tap(name)
      const field = await find(() => document.querySelector('input[type=file]'))
      await act(field, 'value', { text: file })
    },
  }
}

/** In the page: what can be tapped under this name. The driver wouldn't wait until nothing covers it. */
function findControl(name: string) {
  // Without a step in between, a tap that comes so soon would count as the second half of a double one.
  dispatchEvent(new KeyboardEvent('keydown', { key: 'Control' }))
  return [...document.querySelectorAll('body *')]
    .filter(({ ariaLabel, textContent }) => ariaLabel === name || textContent.trim() === name)
    .map((named) => named.closest('a, button, label, [role=button], [role=radio]'))
    .find((control) => {
      control?.scrollIntoView({ block: 'center' })
      const { x = 0, y = 0, width = 0, height = 0 } = control?.getBoundingClientRect() ?? {}
      return control?.contains(document.elementFromPoint(x + width / 2, y + height / 2))
    })
}

/** Starts the driver, and a screen for its browser. Resolves with the address of its sessions. */
async function startDriver() {
  const size = `${PHONE.width}x${PHONE.height}x24`
  const screen = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', size])
  onTestFinished(() => void screen.kill())
  const [display] = await once(createInterface(screen.stdout), 'line')

  const port = await freePort()
  const env = { ...process.env, DISPLAY: `:${display}` }
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore' })
  onTestFinished(() => void driver.kill())
  const address = `http://127.0.0.1:${port}`
  await vi.waitFor(() => fetch(`${address}/status`), PATIENCE)
  return `${address}/session`
}

async function freePort() {
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  server.close()
  return port
}
