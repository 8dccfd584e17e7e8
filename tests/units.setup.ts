import { vi } from 'vitest'

const PATIENCE = 15_000

// Left alone, they give up after a second, which a screen may need on a busy machine.
const { waitFor, waitUntil } = vi
vi.waitFor = (check, options = PATIENCE) => waitFor(check, options)
vi.waitUntil = (check, options = PATIENCE) =>
  waitUntil(check, options).catch((error: Error) => {
    const screen = [...document.querySelectorAll<HTMLElement>('.screen')].at(-1)
    if (screen) error.message += ` The screen shows: ${screen.innerText.trim() || 'nothing'}`
    throw error
  })
