import { runnerImport } from 'vite'
import { toAscii } from './to-ascii.mjs'

/**
 * Every start needs all English texts. The page reads them as one JSON much sooner than it runs a
 * module for each room and joins them.
 * @type {import('vite').Plugin}
 */
export const joinedTexts = {
  name: 'joined-texts',
  load: {
    filter: { id: /\/i18n\/english-texts\.ts$/ },
    async handler(path) {
      /** @type {{ module: typeof import('#renderer/shell/i18n/english-texts.ts') }} */
      const { module } = await runnerImport(path, { configFile: false, logLevel: 'warn' })
      // A text takes the browser twice the room as soon as one character is none of ASCII's.
      const json = toAscii(JSON.stringify(module.englishTexts))
      return `export const englishTexts = JSON.parse(${JSON.stringify(json)})`
    },
  },
}
