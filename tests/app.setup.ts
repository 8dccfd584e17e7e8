import type { TestProject } from 'vitest/node'
import { serveApp } from '../tools/serve.mjs'

declare module 'vitest' {
  interface ProvidedContext {
    address: string
  }
}

/** The app runs for as long as the tests do. */
export default async function setUp(project: TestProject) {
  const { address, close } = await serveApp()
  project.provide('address', address)
  return close
}
