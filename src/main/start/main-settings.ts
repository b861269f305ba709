import { homedir } from 'node:os'
import { join, resolve } from 'node:path'
import { parseOnOff } from '#core/env/env-definition.ts'

/** What the main process itself reads from the environment. All of it may be absent. */
export type MainSettings = {
  dataDirectory: string
  headless: boolean
  /** Origins whose apps also run where the browser has no sandbox. */
  appsWithoutSandbox: string[]
  /** USB vendor ids of the devices that the page may reach. */
  hidVendorIds: number[]
  /** Obscures the settings store. The same key reads the files that were written with it. */
  settingsStoreKey: string
  /** File of the native Zcash library's Node module. */
  zcashModule: string | undefined
  /** Address of the file that describes the newest version, and the public key that checks it. */
  updateFeed: string | undefined
  updatePublicKey: string | undefined
}

type Environment = Record<string, string | undefined>

export function readMainSettings(environment: Environment): MainSettings {
  return {
    dataDirectory: resolve(environment.WALLET_DATA_DIRECTORY || defaultDataDirectory(environment)),
    headless: parseOnOff(environment.WALLET_HEADLESS) ?? false,
    appsWithoutSandbox: readList(environment.APPS_WITHOUT_SANDBOX),
    hidVendorIds: readList(environment.USB_VENDOR_IDS).map(Number),
    settingsStoreKey: environment.SETTINGS_STORE_KEY ?? '',
    zcashModule: environment.ZCASH_NATIVE_MODULE || undefined,
    updateFeed: environment.UPDATE_FEED_URL || undefined,
    updatePublicKey: environment.UPDATE_PUBLIC_KEY || undefined,
  }
}

function readList(text = ''): string[] {
  return text.split(',').filter(Boolean)
}

function defaultDataDirectory({ APPDATA, XDG_CONFIG_HOME }: Environment): string {
  const parents: Record<string, string | undefined> = {
    darwin: join(homedir(), 'Library', 'Application Support'),
    win32: APPDATA || join(homedir(), 'AppData', 'Roaming'),
  }
  const parent = parents[process.platform] ?? (XDG_CONFIG_HOME || join(homedir(), '.config'))
  return join(parent, 'Taliso Wallet')
}
