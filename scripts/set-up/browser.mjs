import { existsSync } from 'node:fs'
import { findBrowser } from '../../src/desktop/browser/find-browser.mjs'
import { runQuietly } from './run-command.mjs'

// The browser, letters for it to draw, the library that node-hid needs, and the file dialogs.
const debianPackages = [
  'chromium',
  'fonts-liberation',
  'fonts-noto-color-emoji',
  'libusb-1.0-0',
  'zenity',
]

/** The window of the wallet is drawn by the system's Chromium. */
export async function installBrowser() {
  if (findBrowser()) return
  if (!existsSync('/usr/bin/apt-get') || process.getuid?.() !== 0) {
    throw new Error(
      'No Chromium found. Install Chromium, Chrome or Edge (on Debian and Ubuntu: ' +
        `"sudo apt-get install ${debianPackages.join(' ')}"), or set CHROMIUM_PATH to its program.`,
    )
  }
  console.log('Installing Chromium…')
  const options = { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
  await runQuietly('apt-get', ['update'], options)
  await runQuietly(
    'apt-get',
    ['install', '--yes', '--no-install-recommends', ...debianPackages],
    options,
  )
}
