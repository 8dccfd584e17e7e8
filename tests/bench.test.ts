/*
 * Builds the app enlarged by `growApp(1)` and expects the build to finish.
 */
import { expect, test } from 'vitest'
import { growApp } from '../tools/bench/grownApp.mjs'
import { buildApp } from '../tools/serve.mjs'

test('the bench can build an app that has grown', async () => {
  await expect(buildApp(growApp(1))).resolves.toBeUndefined()
})
