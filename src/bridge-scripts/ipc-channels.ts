import type { ZcashOperations, ZcashSyncResult } from './zcash-messages.ts'

export type SaveOutcome = 'saved' | 'canceled' | 'failed'

export type SaveDialogOptions = {
  title?: string
  /** A file name to propose: the user decides on the folder. */
  defaultPath?: string
  filters?: { name: string; extensions: string[] }[]
}

export type SaveLogsRequest = {
  options: SaveDialogOptions
  /** Takes the dialog's place in automation runs only. */
  automationPath?: string
}

export type DomainCheckReport = {
  origin: string
  manifestId: string
  appVersion: string
  platform: 'desktop'
  frameType: 'main_frame'
  kind: 'navigation'
  outcome: 'blocked'
}

/** What happens to an embedded app; the shell's `WebViewEvent` says when. */
export type WebViewEvent =
  | { type: 'loading-started' }
  | { type: 'navigated'; url: string }
  | { type: 'dom-ready' }
  | { type: 'loading-finished' }
  | { type: 'failed'; url: string }
  | { type: 'crashed' }
  | { type: 'stopped' }

/** Without a value, the key goes. */
export type KeyChange = { keyPath: string; value?: unknown }

/** A file that the wallet could not trust. It is kept under another name. */
export type DamagedFile = {
  path: string
  keptAs: string
  /** When the good copy was written that is in use now (ISO). Without one, there was none. */
  copyFrom?: string
  /** Whether its content can still be used: it only breaks its checksum. */
  isReadable?: boolean
}

export type UpdaterStatus =
  | 'checking-for-update'
  | 'update-available'
  | 'update-not-available'
  | 'download-progress'
  | 'check-success'
  | 'error'

export type ResourceUsage = Record<string, number>

type ZcashCalls = {
  [Operation in Exclude<
    keyof ZcashOperations,
    'startSync'
  > as `zcash:${Operation}`]: ZcashOperations[Operation]
} & {
  /** The caller names the sync, so that it knows the results and can stop it. */
  'zcash:startSync'(syncId: string, ...args: Parameters<ZcashOperations['startSync']>): void
}

/** In pixels of the page, from its upper left corner. */
export type PageArea = { x: number; y: number; width: number; height: number }

/** What the wallet's page may ask of the main process. */
export type IpcCalls = ZcashCalls & {
  getKey(namespace: string, keyPath: string, defaultValue?: unknown): unknown
  /** An object with those of the values that are stored. */
  getKeys(namespace: string, keys: string[]): unknown
  setKey(namespace: string, keyPath: string, value: unknown): void
  setKeys(namespace: string, changes: KeyChange[]): void
  hasEncryptionKey(): boolean
  setEncryptionKey(newPassword: string, currentPassword?: string): void
  removeEncryptionKey(currentPassword: string): void
  isEncryptionKeyCorrect(password: string): boolean
  hasBeenDecrypted(): boolean
  listDamagedFiles(): DamagedFile[]
  settleDamagedFile(keptAs: string, choice: 'file' | 'copy'): void
  resetAll(): void
  reload(): void
  cleanCache(): void

  'zvk-store:set'(key: string, value: unknown): void
  'zvk-store:clear'(): void

  'save-logs'(request: SaveLogsRequest, rendererLogs: string): SaveOutcome
  'take-picture'(area: PageArea): string
  'save-png'(options: SaveDialogOptions, base64: string): SaveOutcome
  'export-operations'(options: SaveDialogOptions, csv: string): SaveOutcome
  'save-diagnostic-comment'(comment: string): void
  'open-user-data-directory'(): void

  'webview:load'(webViewId: string, url: string): void
  'webview:reload'(webViewId: string): void
  'webview:insert-style'(webViewId: string, css: string): void
  'webview:open-dev-tools'(webViewId: string): void
  /** Whether the user has clicked or typed in it. */
  'webview:is-used'(webViewId: string): boolean
  'webview:forget'(appId: string, origins: string[]): void

  'updater:init'(): void
  'updater:quit-and-install'(): void
  'deep-linking:ready'(): void
  'deep-linking:open'(url: string): void
  'shell:open-external'(url: string): void
  'power:keep-awake'(): number
  'power:release'(holdId: number): void

  /** Each load of the page begins with it. */
  'page-started'(): void
  /** To be called when the page has run what each start runs: the next one is faster. */
  'app:keep-compiled-script'(): void
  'app:reload'(): void
  'app:relaunch'(): void
  'app:quit'(): void
  reloadRenderer(): void

  'system:resource-usage'(): ResourceUsage
  'system:zoom-limits'(minimum: number, maximum: number): void
  'system:is-in-clipboard'(text: string): boolean
  'card-session:take-bootstrap'(): string | undefined
}

/** What the main process tells the wallet's page. */
export type IpcEvents = {
  /** Whether all changes are on the disk. While they are not, it comes again and again. */
  'database:stored': boolean
  updater: { status: UpdaterStatus; payload?: unknown }
  'deep-linking': string
  'webview:domain-check-violation': DomainCheckReport
  'webview:event': { webViewId: string; event: WebViewEvent }
  'zcash:sync-progress': { syncId: string; result: ZcashSyncResult }
}
