import { readFile } from 'node:fs/promises'
import { runnerImport } from 'vite'

/**
 * Of 2 MB of marks, the page gets those of the wallet's own coins.
 * @type {import('vite').Plugin}
 */
export const ownCoinMarks = {
  name: 'own-coin-marks',
  load: {
    filter: { id: /@iconify-json\/token\/icons\.json$/ },
    async handler(path) {
      const source = './src/design/norva/media/coin-mark-names.ts'
      /** @type {{ module: typeof import('#design/norva/media/coin-mark-names.ts') }} */
      const { module } = await runnerImport(source, { configFile: false, logLevel: 'warn' })
      const names = new Set([...module.coinMarkNames.values()].flat())
      /** @type {{ icons: Record<string, unknown> }} */
      const { icons } = JSON.parse(await readFile(path, 'utf8'))
      const own = Object.entries(icons).filter(([name]) => names.has(name))
      return JSON.stringify({ icons: Object.fromEntries(own) })
    },
  },
}
