import { defineConfig } from 'oxlint'

// The floors of the house, from the top. A file uses its own floor and those below it.
const floors = [
  ['pages'],
  ['kit'],
  ['components2', 'components'],
  ['services', 'bll', 'pagebm', 'pagejs', 'utils'],
  ['common'],
  ['platform'],
]

// What a forgotten import would leave to the browser, whose "open" and "close" are about windows.
const browserNames = 'close event find focus length name open parent print scroll status stop top'

const floorRules = floors.slice(1).map((folders, index) => {
  const above = floors.slice(0, index + 1).flat()
  return {
    files: folders.map((folder) => `src/${folder}/**`),
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              group: above.flatMap((folder) => [`@/${folder}/**`, `../**/${folder}/**`]),
              message: `${folders.join(', ')} stand below ${above.join(', ')}. Let the upper file register itself at start-up.`,
            },
          ],
        },
      ],
    },
  }
})

export default defineConfig({
  plugins: ['typescript', 'unicorn', 'oxc', 'import', 'vue', 'promise'],
  jsPlugins: ['./tools/houseRules.mjs'],
  categories: { correctness: 'error', suspicious: 'error', perf: 'error' },
  rules: {
    'import/no-cycle': 'error',
    'typescript/no-explicit-any': 'error',
    'typescript/no-non-null-assertion': 'error',
    'typescript/consistent-type-imports': 'error',
    'no-console': 'error',
    // Requests, questions and scans follow one another on purpose.
    'no-await-in-loop': 'off',
    'unicorn/consistent-function-scoping': 'off',
    // Records are copied, not changed.
    'oxc/no-map-spread': 'off',
    // Styles are imported for their effect alone.
    'import/no-unassigned-import': ['error', { allow: ['**/*.css'] }],
    'no-restricted-globals': ['error', ...browserNames.split(' ')],
    eqeqeq: ['error', 'always', { null: 'ignore' }],
  },
  overrides: [
    ...floorRules,
    {
      files: ['src/{pages,kit,components2,components,services,bll,pagebm,pagejs,utils,common}/**'],
      rules: { 'house/to-nothing': 'error' },
    },
    { files: ['**/*.test.ts', '**/testing.ts'], rules: { 'house/to-nothing': 'off' } },
  ],
})
