import { keyboardScanner } from '../browser/scanner'
import { showMessage } from '../dialogs'
import type { Scanner } from '../services'
import { terminalScanner } from '../terminalScanner'
import { ask } from './bridge'

/** A terminal may report a code in both ways, the second of them so much later at most. */
const SAME_SCAN = 1000

/** Longer than a screen takes to open, which listens until it is known whether anybody scans on it. */
const OPENING_TIME = 3000

/** The terminal's own scanner, and those that type their codes. */
export function androidScanner(model: string): Scanner {
  let explaining: ReturnType<typeof setTimeout> | undefined
  let isExplained = false
  function explain() {
    isExplained = true
    void showMessage('此设备的扫码头需要厂商的程序，请使用相机扫码')
  }
  const builtIn = terminalScanner({
    model,
    onBroadcast(action, heard) {
      const stop = new AbortController()
      void ask('hearBroadcasts', { action }, heard, stop.signal)
      return () => stop.abort()
    },
    // Only a maker's plug-in needs the keys.
    onKey: () => () => undefined,
    loadPlugin() {
      if (!isExplained) explaining = setTimeout(explain, OPENING_TIME)
      return undefined
    },
  })
  return {
    listen(heard) {
      // Those that the other way may still report.
      let latest: { code: string; way: Scanner; time: number }[] = []
      const stops = [builtIn, keyboardScanner].map((way) =>
        way.listen((code, reportedAt) => {
          const time = Date.now()
          latest = latest.filter((scan) => time - scan.time < SAME_SCAN)
          const echoed = latest.find((scan) => scan.code === code && scan.way !== way)
          if (echoed) latest.splice(latest.indexOf(echoed), 1)
          else {
            latest.push({ code, way, time })
            heard(code, reportedAt)
          }
        }),
      )
      return () => {
        clearTimeout(explaining)
        for (const stop of stops) stop()
      }
    },
  }
}
