import { basename } from 'node:path'
import { build, preview } from 'vite'

const optionsFor = (root) => ({
  root,
  mode: 'development',
  logLevel: 'warn',
  build: {
    outDir: new URL(`../node_modules/.cache/${basename(root ?? 'app')}`, import.meta.url).pathname,
    emptyOutDir: true,
  },
})

/**
 * Builds the app as operators get it, but with the local back end.
 * @param {string} [root] Another folder with an `index.html`, to be built in the same way.
 */
export async function buildApp(root) {
  // Under a test runner, the build would otherwise become one for tests.
  delete process.env.VITEST
  process.env.NODE_ENV = 'production'
  await build(optionsFor(root))
}

/**
 * Serves what has been built, with a back end of its own.
 * @param {string} [root]
 */
export async function serveApp(root) {
  const server = await preview({ ...optionsFor(root), preview: { port: 0, open: false } })
  const { port } = server.httpServer.address()
  return { address: `http://localhost:${port}/`, close: () => server.close() }
}
