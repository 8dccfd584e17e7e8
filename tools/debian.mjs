// Installs packages of Debian, for the tests and for the package for Android.
import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, resolve } from 'node:path'

export function installPackages(packages) {
  if (!isThere('apt-get')) return
  const asRoot = process.getuid?.() === 0 || !isThere('sudo') ? [] : ['sudo']
  for (const words of [['update'], ['install', '-y', '--no-install-recommends', ...packages]]) {
    const [command, ...rest] = [...asRoot, 'apt-get', ...words]
    spawnSync(command, rest, { stdio: 'inherit' })
  }
}

/** Which of these tools aren't there. The record names the package of each. */
export const missingOf = (tools) => Object.keys(tools).filter((tool) => !isThere(tool))

/** Tells what is still missing then. */
export function installMissing(tools) {
  const packages = missingOf(tools).map((tool) => tools[tool])
  if (packages.length > 0) installPackages(packages)
  return missingOf(tools)
}

/** A command or a file. */
const isThere = (tool) =>
  (process.env.PATH ?? '').split(delimiter).some((folder) => existsSync(resolve(folder, tool)))
