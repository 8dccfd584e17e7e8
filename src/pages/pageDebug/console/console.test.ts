/*
 * Mounts the log screen in an element outside the document, writes through the shared logger, and
 * checks what is listed, copied and cleared. `logLines` is shared by the whole module, so it is
 * emptied in place before the screen is mounted.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, nextTick, type App } from 'vue'
import { log, logLines } from '@/common/log'
import { usePlatform } from '@/platform/platform'
import ConsolePage from './console.vue'

let app: App
const page = document.createElement('div')
const write = vi.fn(async (_text: string) => undefined)

beforeEach(() => {
  logLines.splice(0)
  usePlatform({ clipboard: { write } })
  app = createApp(ConsolePage)
  app.mount(page)
})

afterEach(() => app.unmount())

async function tap(text: string) {
  const targets = [...page.querySelectorAll<HTMLElement>('button, [role=tab]')]
  // Without a match nothing is clicked and nothing thrown; only a later expectation fails.
  targets.find((target) => target.textContent.trim() === text)?.click()
  await nextTick()
}

const texts = () => [...page.querySelectorAll('.text')].map(({ textContent }) => textContent.trim())

test('lines are listed newest first and by level, copied and cleared', async () => {
  log.info('登录成功')
  log.error('保存失败', new Error('timeout'))
  log.info('已重试')
  await nextTick()
  expect(texts()).toEqual(['已重试', '保存失败 Error: timeout', '登录成功'])
  await tap('error')
  expect(texts()).toEqual(['保存失败 Error: timeout'])
  await tap('复制全部')
  // The list is filtered to errors at this point, yet the copy holds all levels, newest first,
  // with a blank line between entries.
  expect(write.mock.lastCall?.[0]).toMatch(
    /info 已重试\n.+\n\n.+ error 保存失败.*\n.+\n\n.+登录成功/,
  )
  await tap('清空')
  expect(page.textContent).toContain('暂无日志')
})
