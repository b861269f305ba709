import type { IpcCalls, IpcEvents } from './ipc-channels.ts'
import { readAhead } from './read-ahead.ts'
import {
  type Bootstrap,
  type LegacyWindowBridge,
  WINDOW_BRIDGE_VERSION,
  type WindowBridge,
  type ZcashBridge,
} from './window-bridge.ts'

/** The shell's carrier, of which the page gets only what stands on the bridge. */
export type Ipc = {
  invoke(channel: string, ...args: unknown[]): Promise<unknown>
  on(channel: string, listener: (...args: unknown[]) => void): () => void
  untilListsRead(): Promise<void>
}

/** The text that runs in the wallet's page before its own code. Each start reads these keys. */
export function mainWindowScript(bootstrap: Bootstrap, appDirname: string, keys: string[]): string {
  const ipc = `(${readAhead})(desktopIpc, ${JSON.stringify(keys)})`
  const parameters = [WINDOW_BRIDGE_VERSION, bootstrap, appDirname].map(value =>
    JSON.stringify(value),
  )
  return `(${installWindowBridge})(${ipc}, ${parameters.join(', ')});(${warmUpFormats})();(${takeScheme})()`
}

/**
 * The first formats of a process take the browser 25 ms. Here they pass while it still compiles the
 * page's own code, on other threads. Travels as text, too.
 */
function warmUpFormats(): void {
  const warmUp = () => {
    new Intl.NumberFormat('en')
    new Intl.DisplayNames('en', { type: 'currency' })
    new Intl.DateTimeFormat('en', { weekday: 'long', hour: 'numeric', minute: '2-digit' })
  }
  document.addEventListener('readystatechange', warmUp, { once: true })
}

/**
 * The page's styles are there before its code, and go by this class. Without it, who has chosen the dark
 * scheme would see a white window first. Travels as text, too.
 */
function takeScheme(): void {
  const chosen = new URLSearchParams(location.search).get('theme')
  const isDark = chosen ? chosen === 'dark' : matchMedia('(prefers-color-scheme: dark)').matches
  const observer = new MutationObserver(() => {
    if (!document.documentElement) return
    observer.disconnect()
    document.documentElement.classList.add(isDark ? 'dark' : 'light')
  })
  observer.observe(document, { childList: true })
}

/** Travels as text: it may use nothing from outside itself. */
export function installWindowBridge(
  ipc: Ipc,
  version: WindowBridge['version'],
  bootstrap: Bootstrap,
  appDirname: string,
): void {
  const call =
    <Channel extends keyof IpcCalls>(channel: Channel) =>
    (...args: Parameters<IpcCalls[Channel]>) =>
      ipc.invoke(channel, ...args) as Promise<ReturnType<IpcCalls[Channel]>>
  const events =
    <Channel extends keyof IpcEvents>(channel: Channel) =>
    (listener: (value: IpcEvents[Channel]) => void) =>
      ipc.on(channel, value => listener(value as IpcEvents[Channel]))

  const startSync: ZcashBridge['startSync'] = (request, observer) => {
    const syncId = crypto.randomUUID()
    let isRunning = true
    const stopListening = events('zcash:sync-progress')(progress => {
      if (progress.syncId === syncId) observer.next(progress.result)
    })
    const end = (report: () => void) => {
      if (!isRunning) return
      isRunning = false
      stopListening()
      report()
    }
    call('zcash:startSync')(syncId, request).then(
      () => end(() => observer.complete()),
      error => end(() => observer.error(error)),
    )
    return () => end(() => call('zcash:stopSync')(syncId))
  }

  const bridge: WindowBridge = {
    version,
    bootstrap,
    db: {
      getKey: call('getKey'),
      untilListsRead: ipc.untilListsRead,
      setKey: call('setKey'),
      setKeys: call('setKeys'),
      hasEncryptionKey: call('hasEncryptionKey'),
      setEncryptionKey: call('setEncryptionKey'),
      removeEncryptionKey: call('removeEncryptionKey'),
      isEncryptionKeyCorrect: call('isEncryptionKeyCorrect'),
      hasBeenDecrypted: call('hasBeenDecrypted'),
      listDamagedFiles: call('listDamagedFiles'),
      settleDamagedFile: call('settleDamagedFile'),
      onStored: events('database:stored'),
      resetAll: call('resetAll'),
      reload: call('reload'),
      cleanCache: call('cleanCache'),
    },
    updater: {
      init: call('updater:init'),
      quitAndInstall: call('updater:quit-and-install'),
      onStatus: events('updater'),
    },
    deeplink: {
      onOpen: listener => {
        const stopListening = events('deep-linking')(listener)
        call('deep-linking:ready')()
        return stopListening
      },
      open: call('deep-linking:open'),
    },
    webview: {
      onDomainCheckViolation: events('webview:domain-check-violation'),
      onEvent: events('webview:event'),
      load: call('webview:load'),
      reload: call('webview:reload'),
      insertStyle: call('webview:insert-style'),
      openDevTools: call('webview:open-dev-tools'),
      isUsed: call('webview:is-used'),
      forget: call('webview:forget'),
    },
    app: {
      keepCompiledScript: call('app:keep-compiled-script'),
      reload: call('app:reload'),
      relaunch: call('app:relaunch'),
      quit: call('app:quit'),
    },
    files: {
      saveLogs: call('save-logs'),
      takePicture: call('take-picture'),
      savePng: call('save-png'),
      exportOperations: call('export-operations'),
      saveDiagnosticComment: call('save-diagnostic-comment'),
      openUserDataDirectory: call('open-user-data-directory'),
    },
    power: { keepScreenAwake: call('power:keep-awake'), release: call('power:release') },
    store: { set: call('zvk-store:set'), clear: call('zvk-store:clear') },
    shell: { openExternal: call('shell:open-external') },
    system: {
      getResourceUsage: call('system:resource-usage'),
      setVisualZoomLevelLimits: call('system:zoom-limits'),
      isInClipboard: call('system:is-in-clipboard'),
    },
    zcash: {
      buildTransaction: call('zcash:buildTransaction'),
      buildIronwoodTransaction: call('zcash:buildIronwoodTransaction'),
      finalizeTransaction: call('zcash:finalizeTransaction'),
      broadcastTransaction: call('zcash:broadcastTransaction'),
      transactionDetails: call('zcash:transactionDetails'),
      deriveShieldedAddress: call('zcash:deriveShieldedAddress'),
      findBlockHeightAtDate: call('zcash:findBlockHeightAtDate'),
      startSync,
    },
    cardSession: { takeBootstrap: call('card-session:take-bootstrap') },
  }
  const legacyBridge: LegacyWindowBridge = {
    appDirname,
    reloadRenderer: () => {
      call('reloadRenderer')()
    },
  }

  const expose = (name: string, value: object) => {
    for (const part of Object.values(value)) if (part instanceof Object) Object.freeze(part)
    Object.defineProperty(globalThis, name, { value: Object.freeze(value), enumerable: true })
  }
  expose('zvk', bridge)
  expose('api', legacyBridge)
  call('page-started')()
}
