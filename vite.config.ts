import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'
import packageJson from './package.json' with { type: 'json' }
import { localBackend } from './backend/vitePlugin.ts'
import { readSettings } from './tools/settings.ts'
import { earlyFirstScreen, fontFiles, rpx, vantStyles } from './tools/styles.ts'

export default defineConfig(({ command, mode }) => {
  const isProduction = command === 'build' && mode === 'production'
  return {
    plugins: [
      // A comment beside a template's root would count as a second root in some builds.
      vue({ template: { compilerOptions: { comments: false } } }),
      // Node can't load styles, and unit tests look at none.
      !process.env.VITEST && vantStyles(),
      fontFiles(),
      earlyFirstScreen(),
      localBackend(),
    ],
    resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
    css: { postcss: { plugins: [rpx()] } },
    define: {
      // Nothing here is written with Vue's older way to write components.
      __VUE_OPTIONS_API__: 'false',
      BUILD_SETTINGS: JSON.stringify(readSettings(isProduction ? 'production' : 'local')),
      BUILD_VERSION: JSON.stringify(packageJson.version),
    },
    build: { target: 'es2022', chunkImportMap: true },
    server: { port: Number(process.env.PORT) || 5173, open: !process.env.CI },
    test: {
      projects: [
        {
          extends: true,
          test: {
            name: 'units',
            environment: 'happy-dom',
            include: ['src/**/*.test.ts', 'backend/**/*.test.ts', 'tools/**/*.test.ts'],
            // Whole screens take their time while the machine has other things to do.
            testTimeout: 20_000,
          },
        },
        {
          extends: true,
          test: {
            name: 'roads',
            include: ['tests/**/*.test.ts'],
            globalSetup: 'tests/app.setup.ts',
            testTimeout: 60_000,
            // Their phones share the operators, each of whom can be logged in on one at a time.
            fileParallelism: false,
          },
        },
      ],
    },
  }
})
