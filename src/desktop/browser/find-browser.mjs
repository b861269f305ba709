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
 * The browser that `CHROMIUM_PATH` names, or the first one on this machine. A name that leads nowhere
 * is an error: another browser may not be what was wanted.
 * @param {Record<string, string | undefined>} environment
 * @returns {string | undefined}
 */
export function findBrowser(environment = process.env) {
  const { CHROMIUM_PATH: chosen, PATH = '' } = environment
  const folders = PATH.split(delimiter).filter(Boolean)
  const findOnPath = (/** @type {string[]} */ ...names) =>
    names.flatMap(name => folders.map(folder => join(folder, name)))
  if (!chosen) return [...findOnPath(...namesOnPath), ...usualPlaces].find(existsSync)

  const isPath = /[\\/]/.test(chosen)
  const found = (isPath ? [chosen] : findOnPath(chosen, `${chosen}.exe`)).find(existsSync)
  if (!found) throw new Error(`CHROMIUM_PATH names ${chosen}, but there is no such program.`)
  return found
}
