// Plain JavaScript: the set-up runs it before anything is installed.
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const namesOnPath = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'microsoft-edge',
  'chrome.exe',
  'msedge.exe',
]

const usualPlaces = [
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe',
]

/**
 * The browser that `CHROMIUM_PATH` names, or the first one on this machine. A path that leads nowhere
 * is an error: another browser may not be what was wanted.
 * @param {Record<string, string | undefined>} environment
 * @returns {string | undefined}
 */
export function findBrowser(environment = process.env) {
  const { CHROMIUM_PATH: chosen } = environment
  if (chosen && /[\\/]/.test(chosen) && !existsSync(chosen)) {
    throw new Error(`CHROMIUM_PATH names ${chosen}, but there is no such file.`)
  }
  if (chosen) return chosen
  const folders = (environment.PATH ?? '').split(delimiter).filter(Boolean)
  const onPath = namesOnPath.flatMap(name => folders.map(folder => join(folder, name)))
  return [...onPath, ...usualPlaces].find(path => existsSync(path))
}
