import { forgetTap } from './browser/taps'
import type { Scanner } from './services'

/** What a native shell offers of a handheld terminal. */
export interface Terminal {
  model: string
  /** Hears the texts that come with each Android broadcast of this action, and when it came. */
  onBroadcast(action: string, heard: (extras: Partial<Record<string, string>>) => void): () => void
  onKey(heard: (key: number, isDown: boolean) => void): () => void
  /** The maker's plug-in of this name, if it is installed. */
  loadPlugin(name: string): ScanPlugin | undefined
}

interface ScanPlugin {
  init(): void
  scan(): Promise<{ msg: string }>
  close(): void
}

const BROADCASTS: [models: RegExp, action: string][] = [
  [/L2|Qbao|P2/, 'com.sunmi.scanner.ACTION_DATA_CODE_RECEIVED'],
  [/R330|POSP/, 'android.scanner.scan'],
]
const SCAN_KEY = 139

/** For the native shell's `usePlatform`: knows how each model of terminal hands on its codes. */
export function terminalScanner(terminal: Terminal): Scanner {
  const [, action] = BROADCASTS.find(([models]) => models.test(terminal.model)) ?? []
  return {
    listen(heard) {
      // A scan that met no code may be reported all the same.
      const hear = (code = '', time?: number) => {
        if (!code) return
        forgetTap()
        heard(code, time)
      }
      if (action) {
        return terminal.onBroadcast(action, ({ data, result, time }) =>
          hear(data || result, Number(time)),
        )
      }
      const plugin = terminal.model === 'V8120' && terminal.loadPlugin('harlune-ScanV8120')
      return plugin ? listenToKey(terminal, plugin, hear) : () => undefined
    },
  }
}

function listenToKey(terminal: Terminal, plugin: ScanPlugin, hear: (code: string) => void) {
  let isHeld = false
  plugin.init()
  const ignoreKeys = terminal.onKey(async (key, isDown) => {
    if (key !== SCAN_KEY) return
    // A key that is held down reports again and again.
    const isRepeated = isDown && isHeld
    isHeld = isDown
    if (isDown && !isRepeated) hear((await plugin.scan()).msg)
  })
  return () => {
    ignoreKeys()
    plugin.close()
  }
}
