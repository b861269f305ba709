import { mainWindowScript } from '#bridge-scripts/main-window-script.ts'
import { BOOTSTRAP_VERSION, type Bootstrap } from '#bridge-scripts/window-bridge.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { hasSandbox } from '#desktop/browser/start-browser.ts'
import type { DesktopShell, DesktopWindow, WindowBounds } from '#desktop/desktop-shell.ts'
import type { WebViewHost } from '#desktop/web-view.ts'
import type { Database } from '../database/database.ts'
import { APP_NAMESPACE_ALLOWED_KEY_PATHS } from '../database/database-keys.ts'
import type { SettingsStore } from '../database/settings-store.ts'
import { openExternal } from '../system/external-links.ts'
import { distributionChannel, operatingSystem } from '../system/process-facts.ts'
import type { MainSettings } from './main-settings.ts'
import { pageEnvironment } from './page-environment.ts'

/** The window's own file of the database. */
const NAMESPACE = 'window'

export type MainWindowOptions = {
  shell: DesktopShell
  settings: MainSettings
  database: Database
  settingsStore: SettingsStore
  pageDirectory: string
  profileDirectory: string
  handle(channel: string, args: unknown[]): unknown
  webViews: WebViewHost
}

export async function openMainWindow(options: MainWindowOptions): Promise<DesktopWindow> {
  const { shell, settings, database, settingsStore, pageDirectory } = options
  // Any other formatter says the same, ten milliseconds later.
  const { locale } = new Intl.PluralRules().resolvedOptions()
  const window = await shell.openWindow({
    title: 'Taliso Wallet',
    pageDirectory,
    profileDirectory: options.profileDirectory,
    preload: windowScript(settingsStore, pageDirectory),
    findQuery: async () => ({
      appDirname: pageDirectory,
      dataDirectory: settings.dataDirectory,
      theme: String((await readIfPossible(database, 'app', 'settings.theme')) ?? ''),
      appLocale: locale,
      systemLocale: locale,
    }),
    findBounds: async () =>
      (await readIfPossible(database, NAMESPACE, 'bounds')) as WindowBounds | undefined,
    headless: settings.headless,
    handle: options.handle,
    webViews: options.webViews,
    appsWithoutSandbox: settings.appsWithoutSandbox,
    openLink: url => openExternal(url, shell.openExternal),
    hidVendorIds: settings.hidVendorIds,
    onFault: appLogger.critical,
  })
  if (!hasSandbox) {
    const exceptions = settings.appsWithoutSandbox.join(', ') || 'none'
    console.warn(
      `Running as root: Chromium has no sandbox. Embedded apps stay closed, but for: ${exceptions}`,
    )
  }
  if (!settings.headless) rememberBounds(window, database)
  return window
}

/** The window opens also when the data cannot be read: its page says why. */
function readIfPossible(database: Database, namespace: string, keyPath: string): Promise<unknown> {
  return database.getKey(namespace, keyPath).catch(() => undefined)
}

export function windowScript(settingsStore: SettingsStore, appDirname: string): string {
  const bootstrap: Bootstrap = {
    version: BOOTSTRAP_VERSION,
    env: pageEnvironment(process.env),
    os: operatingSystem(),
    distributionChannel: distributionChannel(),
    store: settingsStore.snapshot(),
  }
  return mainWindowScript(bootstrap, appDirname, APP_NAMESPACE_ALLOWED_KEY_PATHS)
}

/** Nothing tells when a window was moved, and a closed one has no place any more. */
function rememberBounds(window: DesktopWindow, database: Database): void {
  let known = ''
  const timer = setInterval(async () => {
    const bounds = await window.getBounds().catch(() => undefined) // it may be closing
    const text = JSON.stringify(bounds)
    if (!bounds || text === known) return
    known = text
    await database.setKey(NAMESPACE, 'bounds', bounds)
  }, 3000)
  window.closed.finally(() => clearInterval(timer))
}
