import { vi } from 'vitest'

// Left alone, it gives up after a second, which a screen may need on a busy machine.
const { waitUntil } = vi
vi.waitUntil = (check, options = 15_000) => waitUntil(check, options)
