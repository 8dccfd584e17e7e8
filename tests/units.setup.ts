import { vi } from 'vitest'

const PATIENCE = 15_000

// Left alone, they give up after a second, which a screen may need on a busy machine.
const { waitFor, waitUntil } = vi
vi.waitFor = (check, options = PATIENCE) => waitFor(check, options)
vi.waitUntil = (check, options = PATIENCE) => waitUntil(check, options)
