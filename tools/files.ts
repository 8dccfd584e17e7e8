import type { Rolldown } from 'vite'

/** Modules that this many screens need come in one file. */
const neededBy = (minShareCount: number) => ({ name: `shared${minShareCount}`, minShareCount })

/**
 * How the app is cut into files. One for each set of modules that some screens share would make a
 * thousand, and the import map, which names them all, stands before everything else on the page.
 * So what most screens need comes together, in layers that bring few of them what they don't need.
 * What must be there first is kept apart: the start screen, the account and the login screen.
 */
export const files: Rolldown.OutputOptions = {
  codeSplitting: {
    groups: [
      { name: 'first', tags: ['$initial'] },
      { name: 'account', test: /src\/bll\/account\.ts/ },
      neededBy(300),
      { name: 'login', test: /src\/pages\/login\/login\.vue/ },
      { name: 'icons', test: /@lucide/, minShareCount: 2 },
      neededBy(200),
      neededBy(100),
      neededBy(50),
    ],
  },
  // The shortest that the build takes, since names and hashes are most of the import map.
  chunkFileNames: 'assets/[hash:7].js',
  assetFileNames: 'assets/[hash:7][extname]',
}
