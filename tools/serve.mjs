import { basename } from 'node:path'
import { build, preview } from 'vite'

/**
 * Builds the app as operators get it, but with the local back end, and serves both.
 * @param {string} [root] Another folder with an `index.html`, to be built in the same way.
 */
export async function serveApp(root) {
  // Under a test runner, the build would otherwise become one for tests.
  delete process.env.VITEST
  process.env.NODE_ENV = 'production'
  const outDir = new URL(`../node_modules/.cache/${basename(root ?? 'app')}`, import.meta.url)
    .pathname
  const shared = {
    root,
    mode: 'development',
    logLevel: 'warn',
    build: { outDir, emptyOutDir: true },
  }
  await build(shared)
  const server = await preview({ ...shared, preview: { port: 0, open: false } })
  const { port } = server.httpServer.address()
  return { address: `http://localhost:${port}/`, close: () => server.close() }
}
