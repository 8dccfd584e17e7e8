import type { AddressInfo } from 'node:net'
import { build, preview } from 'vite'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  interface ProvidedContext {
    address: string
  }
}

/** Builds the app with its local back end and serves both for as long as the tests run. */
export default async function serveApp(project: TestProject) {
  const outDir = 'node_modules/.cache/app'
  // The app is to be built as operators get it, not as unit tests see it.
  delete process.env.VITEST
  process.env.NODE_ENV = 'production'
  await build({ mode: 'development', logLevel: 'warn', build: { outDir, emptyOutDir: true } })
  const server = await preview({
    mode: 'development',
    logLevel: 'warn',
    build: { outDir },
    preview: { port: 0, open: false },
  })
  const { port } = server.httpServer.address() as AddressInfo
  project.provide('address', `http://localhost:${port}/`)
  return () => server.close()
}
