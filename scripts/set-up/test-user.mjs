import { chownSync, mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findBrowser } from '../../src/desktop/browser/find-browser.mjs'
import { runQuietly } from './run-command.mjs'

/** "nobody", on every system that has root. */
const user = { uid: 65534, gid: 65534 }

/** What Vite and the tests write into the checkout. */
const writtenFolders = ['.cache', '.vite', '.vite-temp'].map(name => join('node_modules', name))

/**
 * The browser has no sandbox as root, so tests would see another wallet than its users. Where root
 * starts them, they run as an ordinary user, if the machine allows it.
 * @returns {Promise<import('node:child_process').SpawnOptionsWithoutStdio>}
 */
export async function findTestUser() {
  if (process.getuid?.() !== 0) return {}
  const home = mkdtempSync(join(tmpdir(), 'wallet-tests-'))
  process.once('exit', () => removeIfIdle(home))
  const options = { ...user, env: { ...process.env, HOME: home, TMPDIR: home } }
  const probe = { ...options, timeout: 60_000 }
  try {
    chownSync(home, user.uid, user.gid)
    for (const folder of writtenFolders) mkdirSync(folder, { recursive: true })
    await runQuietly('chown', ['-R', `${user.uid}:${user.gid}`, ...writtenFolders])
    // A checkout below /root is closed to others, and some containers forbid the sandbox.
    await runQuietly(process.execPath, ['--check', join(process.cwd(), 'scripts/test.mjs')], probe)
    await runQuietly(findBrowser() ?? '', ['--headless=new', '--dump-dom', 'about:blank'], probe)
    return options
  } catch {
    console.log(
      'The tests run as root: here, no other user can read this folder or start Chromium.',
    )
    return {}
  }
}

/** @param {string} folder */
function removeIfIdle(folder) {
  try {
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 })
  } catch {
    // A browser still writes into it. The system clears its temporary folder.
  }
}
