import vue from '@vitejs/plugin-vue'
import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'
import packageJson from './package.json' with { type: 'json' }
import { localBackend } from './backend/vitePlugin.ts'
import { files } from './tools/files.ts'
import { readSettings, shopSettings } from './tools/settings.ts'
import {
  dvh,
  earlyFirstScreen,
  flexEnd,
  fontFiles,
  rpx,
  safePictures,
  vantStyles,
} from './tools/styles.ts'
import { testCache } from './tools/testCache.ts'

export default defineConfig(({ command, mode }) => {
  const isProduction = command === 'build' && mode === 'production'
  const isPackage = process.env.PACKAGE === 'android'
  // The tests of the package bring settings of their own.
  const settings = isProduction
    ? shopSettings(process.env.SETTINGS ?? 'production', isPackage)
    : readSettings('local')
  return {
    plugins: [
      // A comment beside a template's root would count as a second root in some builds.
      vue({ template: { compilerOptions: { comments: false } } }),
      // Node can't load styles, and unit tests look at none.
      !process.env.VITEST && vantStyles(),
      fontFiles(),
      earlyFirstScreen(),
      isPackage && safePictures(),
      localBackend(),
      testCache(settings),
    ],
    resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
    css: { postcss: { plugins: [rpx(), dvh(), flexEnd()] } },
    define: {
      // Nothing here is written with Vue's older way to write components.
      __VUE_OPTIONS_API__: 'false',
      BUILD_SETTINGS: JSON.stringify(settings),
      IS_PACKAGE: JSON.stringify(isPackage),
      BUILD_VERSION: JSON.stringify(packageJson.version),
    },
    // The app works from Chromium 89 on. For that one the build would write out each "?.", because
    // `a?.(...b, c)` fails there, and nothing is written like that.
    build: {
      target: 'chrome91',
      // Safari knows "user-select" only by its prefix, which the build would take out.
      cssTarget: ['chrome91', 'safari16.4'],
      // A changed file changes no other, so that phones load little again after a release.
      chunkImportMap: true,
      rolldownOptions: { output: files },
    },
    server: { port: Number(process.env.PORT) || 5173, open: !process.env.CI },
    test: {
      // All of them share the processor, and some share it with other programs.
      testTimeout: 60_000,
      hookTimeout: 60_000,
      expect: { poll: { timeout: 15_000 } },
      // A single worker would run all unit tests in one page, where each finds what the last has left.
      maxWorkers: availableParallelism() < 4 ? 2 : undefined,
      // Workers keep what they have loaded, until they take so much memory.
      vmMemoryLimit: '1GB',
      experimental: { fsModuleCache: true },
      // What fails is the line of the test, not the function that it waited with.
      onStackTrace: (_, { file }) => !/(units\.setup|testing)\.ts$/.test(file),
      projects: [
        {
          extends: true,
          test: {
            name: 'units',
            environment: 'happy-dom',
            include: ['src/**/*.test.ts', 'backend/**/*.test.ts', 'tools/**/*.test.ts'],
            pool: 'vmForks',
            setupFiles: 'tests/units.setup.ts',
          },
        },
        {
          extends: true,
          test: {
            name: 'roads',
            include: ['tests/**/*.test.ts'],
            testTimeout: 120_000,
            globalSetup: 'tests/app.setup.ts',
          },
        },
      ],
    },
  }
})
