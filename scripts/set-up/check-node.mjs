import { readFileSync } from 'node:fs'

/** An older Node fails somewhere else, with an error that does not name it. */
export function checkNode(found = process.versions.node) {
  const { engines } = JSON.parse(readFileSync('package.json', 'utf8'))
  const wanted = engines.node.replace(/^\D+/, '')
  if (wanted.localeCompare(found, 'en', { numeric: true }) <= 0) return
  throw new Error(
    `The wallet needs Node ${wanted} or newer, and this is Node ${found}. Systems often bring an old ` +
      'one: https://nodejs.org/en/download tells how to install another.',
  )
}
