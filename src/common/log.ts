import { shallowReactive } from 'vue'

export type LogLevel = 'log' | 'info' | 'warn' | 'error'

export interface LogLine {
  time: Date
  level: LogLevel
  text: string
  /** Where in the code the line comes from. */
  source: string
}

const MOST_LINES = 500
const SECRET = /password|pwd|psw|token|secret|^sign$/i

/** What the debug console shows, the newest last. */
export const logLines: LogLine[] = shallowReactive([])

export const log = {
  log: (...parts: unknown[]) => write('log', parts),
  info: (...parts: unknown[]) => write('info', parts),
  warn: (...parts: unknown[]) => write('warn', parts),
  error: (...parts: unknown[]) => write('error', parts),
}

function write(level: LogLevel, parts: unknown[]) {
  const source = callerOf(new Error().stack)
  const text = parts.map(readable).join(' ')
  logLines.push({ time: new Date(), level, text, source })
  if (logLines.length > MOST_LINES) logLines.splice(0, logLines.length - MOST_LINES)
  // The one place that writes to the browser's own console.
  // oxlint-disable-next-line no-console
  if (import.meta.env.DEV && import.meta.env.MODE !== 'test') console[level](text, source)
}

function readable(part: unknown): string {
  if (part instanceof Error) return `${part.name}: ${part.message}`
  if (typeof part === 'string') return part
  try {
    return JSON.stringify(part, hideSecrets)
  } catch {
    // A record that contains itself.
    return String(part)
  }
}

/** For `JSON.stringify`: passwords and tokens never reach a log. */
export function hideSecrets(name: string, value: unknown): unknown {
  return SECRET.test(name) && value ? '***' : value
}

function callerOf(stack = ''): string {
  // The first lines are this module's own.
  const line = stack.split('\n').filter((text) => text.includes(':'))[2] ?? ''
  return line.trim().replace(/^at /, '')
}
