import type { DomainCheckReport, IpcCalls, IpcEvents } from './ipc-channels.ts'
import type { ZcashOperations, ZcashSyncRequest, ZcashSyncResult } from './zcash-messages.ts'

export const WINDOW_BRIDGE_VERSION = 8
export const BOOTSTRAP_VERSION = 2

export type DistributionChannel = 'mac-app-store' | 'windows-store' | 'direct'

/** What the main process fixes when it creates the window. */
export type Bootstrap = {
  version: typeof BOOTSTRAP_VERSION
  env: Record<string, string>
  os: { platform: string; type: string; hostname: string; release: string }
  distributionChannel: DistributionChannel
  /** Snapshot of the settings store. */
  store: Record<string, unknown>
}

type Call<Channel extends keyof IpcCalls> = (
  ...args: Parameters<IpcCalls[Channel]>
) => Promise<ReturnType<IpcCalls[Channel]>>
type Subscribe<Value> = (listener: (value: Value) => void) => () => void

export type UpdaterEvent = IpcEvents['updater']

/** The page's only way to the main process: the global `zvk`. */
export type WindowBridge = {
  version: typeof WINDOW_BRIDGE_VERSION
  bootstrap: Bootstrap
  db: {
    getKey: Call<'getKey'>
    /** The long lists of large values come late. The page stands still for one that it reads before. */
    untilListsRead(): Promise<void>
    setKey: Call<'setKey'>
    /** All changes reach the file together. */
    setKeys: Call<'setKeys'>
    hasEncryptionKey: Call<'hasEncryptionKey'>
    /** The new password, then the current one. With the current one alone, it unlocks. */
    setEncryptionKey: Call<'setEncryptionKey'>
    removeEncryptionKey: Call<'removeEncryptionKey'>
    isEncryptionKeyCorrect: Call<'isEncryptionKeyCorrect'>
    /** False only while the password is needed. */
    hasBeenDecrypted: Call<'hasBeenDecrypted'>
    /** Files that could not be read since the start; each was kept under another name. */
    listDamagedFiles: Call<'listDamagedFiles'>
    /** Goes on with the damaged file or with the good copy. The other one is deleted. */
    settleDamagedFile: Call<'settleDamagedFile'>
    /** False while the disk does not take the changes, which wait in memory. */
    onStored: Subscribe<boolean>
    resetAll: Call<'resetAll'>
    /** Forgets what was read and the password: the next reads come from the files. */
    reload: Call<'reload'>
    cleanCache: Call<'cleanCache'>
  }
  updater: {
    init: Call<'updater:init'>
    quitAndInstall: Call<'updater:quit-and-install'>
    onStatus: Subscribe<UpdaterEvent>
  }
  deeplink: {
    /** Also gives the links that came before the first listener. */
    onOpen: Subscribe<string>
    open: Call<'deep-linking:open'>
  }
  webview: {
    onDomainCheckViolation: Subscribe<DomainCheckReport>
    onEvent: Subscribe<IpcEvents['webview:event']>
    load: Call<'webview:load'>
    reload: Call<'webview:reload'>
    insertStyle: Call<'webview:insert-style'>
    openDevTools: Call<'webview:open-dev-tools'>
    /** Whether the user has clicked or typed in the app. */
    isUsed: Call<'webview:is-used'>
    /** Deletes an app's cookies, and what the pages of these origins have stored. */
    forget: Call<'webview:forget'>
  }
  app: {
    keepCompiledScript: Call<'app:keep-compiled-script'>
    reload: Call<'app:reload'>
    relaunch: Call<'app:relaunch'>
    quit: Call<'app:quit'>
  }
  files: {
    saveLogs: Call<'save-logs'>
    /** What stands there on the page, as a PNG in base64. */
    takePicture: Call<'take-picture'>
    savePng: Call<'save-png'>
    exportOperations: Call<'export-operations'>
    saveDiagnosticComment: Call<'save-diagnostic-comment'>
    openUserDataDirectory: Call<'open-user-data-directory'>
  }
  power: {
    /** Gives the id of the hold. */
    keepScreenAwake: Call<'power:keep-awake'>
    release: Call<'power:release'>
  }
  store: { set: Call<'zvk-store:set'>; clear: Call<'zvk-store:clear'> }
  shell: { openExternal: Call<'shell:open-external'> }
  system: {
    getResourceUsage: Call<'system:resource-usage'>
    setVisualZoomLevelLimits: Call<'system:zoom-limits'>
    /** Whether a copied text is still there: other programs may have replaced it. */
    isInClipboard: Call<'system:is-in-clipboard'>
  }
  zcash: ZcashBridge
  cardSession: { takeBootstrap: Call<'card-session:take-bootstrap'> }
}

export type ZcashBridge = {
  [Operation in Exclude<keyof ZcashOperations, 'startSync' | 'stopSync'>]: (
    ...args: Parameters<ZcashOperations[Operation]>
  ) => Promise<ReturnType<ZcashOperations[Operation]>>
} & {
  /** The returned function stops the scan. */
  startSync(request: ZcashSyncRequest, observer: ZcashSyncObserver): () => void
}

export type ZcashSyncObserver = {
  next(result: ZcashSyncResult): void
  error(error: Error): void
  complete(): void
}

/** The older global `api`. */
export type LegacyWindowBridge = { appDirname: string; reloadRenderer(): void }

declare global {
  interface Window {
    zvk: WindowBridge
    api: LegacyWindowBridge
  }
}
