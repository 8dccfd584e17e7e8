import type { Plugin } from 'vitest/config'

/** Its props have a type from another file. */
const IMPORTED_PROPS = /defineProps<\s*[^{\s]/

/**
 * The tests keep what they have compiled, and know a file by its own text alone. What also depends on
 * others would stay as it was after a change there.
 */
export const testCache = (settings: unknown): Plugin => ({
  name: 'test-cache',
  configureVitest: ({ experimental_defineCacheKeyGenerator: define }) =>
    define(({ sourceCode }) => !IMPORTED_PROPS.test(sourceCode) && JSON.stringify(settings)),
})
