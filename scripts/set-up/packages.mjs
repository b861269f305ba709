import { existsSync, readFileSync, statSync } from 'node:fs'
import { isDeepStrictEqual } from 'node:util'
import { runQuietly } from './run-command.mjs'

/** Installs the packages when those in node_modules are not the lockfile's. */
export async function installPackages() {
  if (arePackagesInstalled()) return
  console.log('Installing packages…')
  const install = [...findNpm(), 'install', '--no-audit', '--no-fund']
  // Of several installs at once in one checkout, all but one are lost.
  const [command, ...args] = canLock() ? ['flock', '.git/npm.lock', ...install] : install
  await runQuietly(/** @type {string} */ (command), args)
}

/** On Windows, "npm" is a script, which does not start without a shell. The file behind it does. */
function findNpm() {
  const file = process.env.npm_execpath // another package manager sets it, too
  return file?.endsWith('npm-cli.js') ? [process.execPath, file] : ['npm']
}

function arePackagesInstalled() {
  const wanted = readJson('package-lock.json')
  const installed = readJson('node_modules/.package-lock.json')
  const manifest = readJson('package.json')
  if (!wanted || !installed) return false

  const { '': root, ...packages } = wanted.packages
  const isLocked = ['dependencies', 'devDependencies'].every(kind =>
    isDeepStrictEqual(root[kind], manifest[kind]),
  )
  return (
    isLocked &&
    Object.entries(packages).every(([path, { version, optional }]) => {
      const found = installed.packages[path]
      // Optional packages are mostly binaries for other systems.
      return found ? found.version === version : optional
    })
  )
}

/** @param {string} path */
function readJson(path) {
  return existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')) : undefined
}

function canLock() {
  const isCheckout = existsSync('.git') && statSync('.git').isDirectory()
  return isCheckout && existsSync('/usr/bin/flock')
}
