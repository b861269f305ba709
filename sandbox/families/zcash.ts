import { mkdirSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import type { DeviceApp } from '../device/device-app.ts'
import type { FamilySettings } from '../family.ts'
import { createApp } from './bitcoin/app/apps.ts'
import library from './zcash/native-library.js?raw'
import { createPrivateCommands } from './zcash/private-commands.ts'

const transparentApp = createApp('zcash')

/** Its transparent side is that of the Bitcoin apps, like its chain. */
export const apps: DeviceApp[] = [
  {
    ...transparentApp,
    version: '3.8.0',
    open(context) {
      const runTransparent = transparentApp.open(context)
      const answers = createPrivateCommands(context)
      return apdu => (answers[apdu.ins] ?? runTransparent)(apdu)
    },
  },
]

export function settings(addressOf: (service: string) => string): FamilySettings {
  const explorer = { url: addressOf('bitcoin-explorer') }
  // Only the library asks the indexer, and the sandbox's library needs none.
  const zaino = { url: 'http://localhost/no-indexer' }
  const config = { status: { type: 'active' }, explorer, zaino }
  return { env: { ZCASH_NATIVE_MODULE: writeLibrary() }, config: { config_currency_zcash: config } }
}

/** The wallet takes the library from a file. */
function writeLibrary(): string {
  const folder = resolve('node_modules/.cache')
  const file = join(folder, 'sandbox-zcash-library.mjs')
  mkdirSync(folder, { recursive: true })
  writeFileSync(file, library)
  return file
}
