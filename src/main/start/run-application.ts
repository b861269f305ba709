import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import { APP_VERSION } from '#core/env/app-version.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { createDesktopShell } from '#desktop/create-desktop-shell.ts'
import type { DesktopWindow } from '#desktop/desktop-shell.ts'
import type { Dialogs } from '#desktop/dialogs.ts'
import { claimInstance } from '#desktop/single-instance.ts'
import { Database } from '../database/database.ts'
import { openSettingsStore } from '../database/settings-store.ts'
import { createAppControl } from '../system/app-control.ts'
import { createDeepLinks } from '../system/deep-links.ts'
import { createScreenHolds } from '../system/keep-awake.ts'
import { distributionChannel } from '../system/process-facts.ts'
import { createUpdater, type Updater } from '../system/updater.ts'
import { createZcashRelay } from '../system/zcash-relay.ts'
import { createWebViewRelay } from '../web-views/web-view-relay.ts'
import { storeRest, tellFailedStart, tellLostWindow } from './end-messages.ts'
import { createIpcHandler, type SendToPage, type Services } from './ipc-table.ts'
import type { MainSettings } from './main-settings.ts'
import { openMainWindow, windowScript } from './main-window.ts'
import { startZcashProcess } from './zcash-utility.ts'

export type ApplicationRun = {
  /** The file that the main process was started with. */
  program: string
  pageDirectory: string
  settings: MainSettings
  cardSession?: string
  /** Command line arguments; links among them are opened. */
  args: string[]
  /** Says what no page can say. Without a user to read it, it answers with false. */
  tell: Dialogs['showMessage']
}

/** The last one comes when the terminal is closed that started the application. */
const endSignals = ['SIGINT', 'SIGTERM', 'SIGHUP'] as const

/** Runs until the user has closed the window for good. Gives false when it could not start. */
export async function runToTheEnd(run: ApplicationRun): Promise<boolean> {
  try {
    let end = await runApplication(run)
    while (end === 'relaunch') end = await runApplication({ ...run, args: [] })
    return true
  } catch (error) {
    appLogger.critical(error)
    await tellFailedStart(run.tell, error, run.settings.dataDirectory)
    return false
  }
}

/** Runs until the window closes. A second start hands its links to the first and ends. */
export async function runApplication(run: ApplicationRun): Promise<'quit' | 'relaunch'> {
  const { program, pageDirectory, settings, cardSession, args, tell } = run
  const { dataDirectory } = settings
  const start = performance.now()
  const instance = await claimInstance(dataDirectory, args)
  if (!instance) return 'quit'

  let setWindow = (_: DesktopWindow) => {}
  const opened = new Promise<DesktopWindow>(resolve => {
    setWindow = resolve
  })
  const send: SendToPage = async (channel, value) => (await opened).send(channel, value)
  const shell = createDesktopShell()
  const settingsStore = await openSettingsStore(
    join(dataDirectory, 'settings-store'),
    settings.settingsStoreKey,
  )
  const profileDirectory = join(dataDirectory, 'browser')
  const services: Services = {
    app: createAppControl(opened),
    cardSession,
    database: new Database({
      directory: dataDirectory,
      onStored: isStored => send('database:stored', isStored),
    }),
    dataDirectory,
    deepLinks: createDeepLinks(url => send('deep-linking', url)),
    refreshBootstrap: async () =>
      (await opened).setPreload(windowScript(settingsStore, pageDirectory)),
    screenHolds: createScreenHolds(shell.keepAwake),
    send,
    settingsStore,
    shell,
    updater: startUpdater(settings, send),
    webViews: createWebViewRelay(send),
    window: opened,
    zcash: createZcashRelay(() => startZcashProcess(program, settings.zcashModule)),
  }

  // A reset has deleted all else. Also one that was cut short must not leave the user signed in to apps.
  if (await services.database.isEmpty()) await clearBrowser(profileDirectory)
  const window = await openMainWindow({
    ...services,
    settings,
    pageDirectory,
    profileDirectory,
    handle: createIpcHandler(services),
    webViews: services.webViews.host,
  })
  setWindow(window)
  const opening = settings.headless ? 'Ready' : 'Window open'
  console.log(`${opening} after ${Math.round(performance.now() - start)} ms`)

  services.deepLinks.openFromArguments(args)
  instance.onOpened(laterArgs => {
    window.focus()
    services.deepLinks.openFromArguments(laterArgs)
  })
  for (const signal of endSignals) process.once(signal, services.app.quit)

  const end = await window.closed
  for (const signal of endSignals) process.off(signal, services.app.quit)
  services.zcash.stop()
  services.screenHolds.releaseAll()
  await storeRest(tell, services.database) // after everything before it is written
  await services.updater?.install()
  await instance.release()
  const isRelaunching =
    services.app.isRelaunching() || (end === 'crashed' && (await tellLostWindow(tell)))
  return isRelaunching ? 'relaunch' : 'quit'
}

/** Its processes may hold files for a moment longer. Nobody is kept from starting by what stays. */
async function clearBrowser(profileDirectory: string): Promise<void> {
  await rm(profileDirectory, { recursive: true, force: true, maxRetries: 5 }).catch(error =>
    appLogger.critical(error, 'after the reset, the browser still has data of the user'),
  )
}

function startUpdater(settings: MainSettings, send: SendToPage): Updater | undefined {
  const { updateFeed, updatePublicKey, dataDirectory } = settings
  if (!updateFeed || !updatePublicKey || distributionChannel() !== 'direct') return undefined
  return createUpdater({
    feed: updateFeed,
    publicKey: updatePublicKey,
    currentVersion: APP_VERSION,
    directory: join(dataDirectory, 'update'),
    send: (status, payload) => send('updater', { status, payload }),
  })
}
