import { defineConfig } from 'vitest/config'

/** Beside `npm test`, since it needs Java and Android's tools. */
export default defineConfig({
  test: {
    include: ['android/proof/*.test.ts'],
    globalSetup: 'android/proof/build.setup.ts',
    testTimeout: 90_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 15_000 } },
  },
})
