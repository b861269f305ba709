import type { IpcCalls, IpcEvents } from '#bridge-scripts/ipc-channels.ts'
import { defineError } from '#core/errors/typed-error.ts'
import type { DesktopShell, DesktopWindow } from '#desktop/desktop-shell.ts'
import type { Database } from '../database/database.ts'
import type { SettingsStore } from '../database/settings-store.ts'
import { saveDiagnosticComment } from '../files/diagnostic-comment.ts'
import { saveWithDialog } from '../files/save-file.ts'
import { saveLogs } from '../files/save-logs.ts'
import { savePng } from '../files/save-png.ts'
import type { AppControl } from '../system/app-control.ts'
import { type DeepLinks, isDeepLink } from '../system/deep-links.ts'
import { openExternal } from '../system/external-links.ts'
import type { ScreenHolds } from '../system/keep-awake.ts'
import { UpdateNotReady, type Updater } from '../system/updater.ts'
import type { ZcashRelay } from '../system/zcash-relay.ts'
import type { WebViewRelay } from '../web-views/web-view-relay.ts'

const UnknownIpcChannel = defineError<{ channel: string }>('UnknownIpcChannel')

export type SendToPage = <Channel extends keyof IpcEvents>(
  channel: Channel,
  value: IpcEvents[Channel],
) => void

export type Services = {
  app: AppControl
  cardSession: string | undefined
  database: Database
  dataDirectory: string
  deepLinks: DeepLinks
  screenHolds: ScreenHolds
  send: SendToPage
  settingsStore: SettingsStore
  shell: DesktopShell
  /** The next load of the page must find what the settings store holds now. */
  refreshBootstrap(): Promise<void>
  /** Absent where a store installs updates, and without a feed. */
  updater: Updater | undefined
  webViews: WebViewRelay
  window: Promise<DesktopWindow>
  zcash: ZcashRelay
}

type IpcTable = {
  [Channel in keyof IpcCalls]: (
    ...args: Parameters<IpcCalls[Channel]>
  ) => ReturnType<IpcCalls[Channel]> | Promise<ReturnType<IpcCalls[Channel]>>
}

/** Answers the wallet's page, and nothing but the channels of the table. */
export function createIpcHandler(
  services: Services,
): (channel: string, args: unknown[]) => unknown {
  const table = createIpcTable(services)
  return (channel, args) => {
    if (!Object.hasOwn(table, channel)) throw new UnknownIpcChannel(undefined, { channel })
    return (table[channel as keyof IpcTable] as (...args: unknown[]) => unknown)(...args)
  }
}

function createIpcTable(services: Services): IpcTable {
  const { app, database, deepLinks, screenHolds, settingsStore, shell, webViews, zcash } = services
  return {
    getKey: async (namespace, keyPath, defaultValue) => {
      const json = await database.getJson(namespace, keyPath)
      return json?.length ? json : defaultValue
    },
    getKeys: (namespace, keys) => database.getJsonOf(namespace, keys),
    setKey: (...args) => database.setKey(...args),
    setKeys: async (namespace, changes) => {
      // They wait together, so they are written together.
      await Promise.all(
        changes.map(({ keyPath, value }) => database.setKey(namespace, keyPath, value)),
      )
    },
    hasEncryptionKey: () => database.hasEncryptionKey(),
    setEncryptionKey: (...args) => database.setEncryptionKey(...args),
    removeEncryptionKey: password => database.removeEncryptionKey(password),
    isEncryptionKeyCorrect: password => database.isEncryptionKeyCorrect(password),
    hasBeenDecrypted: () => database.hasBeenDecrypted(),
    listDamagedFiles: () => database.damagedFiles,
    settleDamagedFile: (...args) => database.settleDamagedFile(...args),
    resetAll: () => database.resetAll(),
    reload: () => database.reload(),
    cleanCache: () => database.cleanCache(),

    'zvk-store:set': async (key, value) => {
      await settingsStore.set(key, value)
      await services.refreshBootstrap()
    },
    'zvk-store:clear': async () => {
      await settingsStore.clear()
      await services.refreshBootstrap()
    },

    'save-logs': (request, logs) => saveLogs(shell.dialogs, request, logs, services.dataDirectory),
    'take-picture': async area => (await services.window).takePicture(area),
    'save-png': (options, base64) => savePng(shell.dialogs, options, base64),
    'export-operations': (options, csv) => saveWithDialog(shell.dialogs, options, csv),
    'save-diagnostic-comment': comment => saveDiagnosticComment(services.dataDirectory, comment),
    'open-user-data-directory': () => shell.openDirectory(services.dataDirectory),

    'webview:load': (id, url) => webViews.get(id).load(url),
    'webview:reload': id => webViews.get(id).reload(),
    'webview:insert-style': (id, css) => webViews.get(id).insertStyle(css),
    'webview:open-dev-tools': id => webViews.get(id).openDevTools(),
    'webview:is-used': id => webViews.get(id).isUsed(),
    'webview:forget': async (...args) => (await services.window).forgetApp(...args),

    'updater:init': () => {
      services.updater?.check()
    },
    'updater:quit-and-install': () => {
      if (!services.updater?.isReady()) throw new UpdateNotReady()
      return app.quit()
    },
    'deep-linking:ready': () => deepLinks.setPageReady(true),
    'deep-linking:open': url => deepLinks.open(url),
    'shell:open-external': async url =>
      // The system may not know whose links these are.
      isDeepLink(url) ? deepLinks.open(url) : openExternal(url, shell.openExternal),
    'power:keep-awake': () => screenHolds.hold(),
    'power:release': id => screenHolds.release(id),

    'page-started': async () => {
      // The page before it is gone, with all that it held. A reload must not get past the lock.
      deepLinks.setPageReady(false)
      screenHolds.releaseAll()
      zcash.stop()
      await database.lock()
    },
    'app:keep-compiled-script': async () => (await services.window).keepCompiledScript(),
    'app:reload': () => app.reload(),
    'app:relaunch': () => app.relaunch(),
    'app:quit': () => app.quit(),
    reloadRenderer: () => app.reload(),

    'system:resource-usage': () => ({ ...process.resourceUsage() }),
    'system:zoom-limits': async (minimum, maximum) =>
      (await services.window).setZoomLimits(Number(minimum), Number(maximum)),
    'system:is-in-clipboard': async text => (await shell.readClipboard()) === text,
    'card-session:take-bootstrap': () => services.cardSession,

    'zcash:buildTransaction': (...args) => zcash.request('buildTransaction', args),
    'zcash:buildIronwoodTransaction': (...args) => zcash.request('buildIronwoodTransaction', args),
    'zcash:finalizeTransaction': (...args) => zcash.request('finalizeTransaction', args),
    'zcash:broadcastTransaction': (...args) => zcash.request('broadcastTransaction', args),
    'zcash:transactionDetails': (...args) => zcash.request('transactionDetails', args),
    'zcash:deriveShieldedAddress': (...args) => zcash.request('deriveShieldedAddress', args),
    'zcash:findBlockHeightAtDate': (...args) => zcash.request('findBlockHeightAtDate', args),
    'zcash:startSync': (syncId, ...args) =>
      zcash.sync(syncId, args, result => services.send('zcash:sync-progress', { syncId, result })),
    'zcash:stopSync': syncId => zcash.request('stopSync', [syncId]),
  }
}
