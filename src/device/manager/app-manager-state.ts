import type { Observable } from 'rxjs'
import { type AppCatalogueEntry, withDependencies, withDependents } from './app-catalogue.ts'

export type AppOperation = { type: 'install' | 'uninstall'; name: string }
export type InstalledAppState = {
  name: string
  version: string
  blocks: number
  /** False when the catalogue has a newer version. */
  updated: boolean
}

export type AppManagerState = {
  apps: AppCatalogueEntry[]
  appByName: Record<string, AppCatalogueEntry>
  installed: InstalledAppState[]
  installQueue: string[]
  uninstallQueue: string[]
  /** The apps of the last "update all" that still wait. */
  updateAllQueue: string[]
  recentlyInstalledApps: string[]
  currentAppOp: AppOperation | null
  currentProgressSubject: Observable<number> | null
  currentError: { operation: AppOperation; error: Error } | null
  /** The device asks whether this app may have back what it remembered: one question of so many. */
  dataQuestion: { name: string; place: number; total: number } | null
  /** Those that it has asked about since the queue began. */
  askedApps: string[]
  /** The user has refused. */
  appsWithoutData: string[]
}

export type AppManagerAction =
  | { type: 'install'; name: string }
  | { type: 'uninstall'; name: string }
  | { type: 'updateAll' }
  | { type: 'wipe' }
  /** Forgets the error, and with it everything that was still to do. */
  | { type: 'recover' }
  /** Forgets the error alone, and goes on with what is still to do. */
  | { type: 'retry' }
  /** So many apps behind this one have data, too. */
  | { type: 'dataRequested'; name: string; waiting: number }
  | { type: 'dataRefused'; name: string }
  | { type: 'operationStarted'; operation: AppOperation; progress: Observable<number> }
  | { type: 'operationDone'; operation: AppOperation; blocks?: number }
  | { type: 'operationFailed'; operation: AppOperation; error: Error }

type Installed = Pick<InstalledAppState, 'name' | 'version' | 'blocks'>

export function createAppManagerState(
  apps: AppCatalogueEntry[],
  installed: Installed[],
  appsToRestore: string[] = [],
): AppManagerState {
  const appByName = Object.fromEntries(apps.map(app => [app.name, app]))
  const start: AppManagerState = {
    apps,
    appByName,
    installed: installed.map(app => ({
      ...app,
      updated: !appByName[app.name] || appByName[app.name]?.version === app.version,
    })),
    installQueue: [],
    uninstallQueue: [],
    updateAllQueue: [],
    recentlyInstalledApps: [],
    currentAppOp: null,
    currentProgressSubject: null,
    currentError: null,
    dataQuestion: null,
    askedApps: [],
    appsWithoutData: [],
  }
  const restorable = appsToRestore.filter(name => appByName[name])
  return restorable.reduce(
    (state, name) => reduceAppManager(state, { type: 'install', name }),
    start,
  )
}

export function reduceAppManager(
  state: AppManagerState,
  action: AppManagerAction,
): AppManagerState {
  switch (action.type) {
    case 'install':
      return queueInstall(state, action.name)
    case 'uninstall':
      return queueUninstall(state, action.name)
    case 'wipe': {
      const names = [...state.installed.map(({ name }) => name), ...state.installQueue]
      return names.reduce(queueUninstall, state)
    }
    case 'updateAll': {
      const outdated = state.installed.filter(({ updated }) => !updated).map(({ name }) => name)
      return { ...outdated.reduce(queueInstall, state), updateAllQueue: outdated }
    }
    case 'recover':
      return {
        ...state,
        currentError: null,
        installQueue: [],
        askedApps: [],
        uninstallQueue: [],
        updateAllQueue: [],
      }
    case 'retry':
      return { ...state, currentError: null }
    case 'dataRequested': {
      const { name, waiting } = action
      const askedApps = [...state.askedApps.filter(app => app !== name), name]
      const place = askedApps.length
      return { ...state, askedApps, dataQuestion: { name, place, total: place + waiting } }
    }
    case 'dataRefused':
      return { ...state, appsWithoutData: [...state.appsWithoutData, action.name] }
    case 'operationStarted': {
      const { operation, progress } = action
      return {
        ...state,
        currentAppOp: operation,
        currentProgressSubject: progress,
        appsWithoutData: state.appsWithoutData.filter(name => name !== operation.name),
      }
    }
    case 'operationDone':
      return finish(state, action.operation, action.blocks ?? 0)
    case 'operationFailed':
      return {
        ...state,
        currentAppOp: null,
        currentProgressSubject: null,
        dataQuestion: null,
        currentError: { operation: action.operation, error: action.error },
      }
  }
}

/** Removals go first: they make room. Nothing starts while an error waits for the user. */
export function getNextAppOperation(state: AppManagerState): AppOperation | null {
  if (state.currentAppOp || state.currentError) return null
  const [toRemove] = state.uninstallQueue
  if (toRemove) return { type: 'uninstall', name: toRemove }
  const [toInstall] = state.installQueue
  return toInstall ? { type: 'install', name: toInstall } : null
}

function queueInstall(state: AppManagerState, name: string): AppManagerState {
  const isUpToDate = (wanted: string) =>
    state.installed.some(app => app.name === wanted && app.updated) &&
    !isRunning(state, 'uninstall', wanted)
  const wanted = withDependencies(name, state.appByName)
  const missing = wanted.filter(app => !isUpToDate(app) && !state.installQueue.includes(app))
  return {
    ...state,
    installQueue: [...state.installQueue, ...missing],
    uninstallQueue: state.uninstallQueue.filter(
      app => !wanted.includes(app) || isRunning(state, 'uninstall', app),
    ),
  }
}

function queueUninstall(state: AppManagerState, name: string): AppManagerState {
  const present = [...state.installed.map(app => app.name), ...state.installQueue]
  const unwanted = withDependents(name, [...new Set(present)], state.appByName)
  const isInstalled = (app: string) => state.installed.some(installed => installed.name === app)
  const toRemove = unwanted.filter(
    app =>
      !state.uninstallQueue.includes(app) && (isInstalled(app) || isRunning(state, 'install', app)),
  )
  return {
    ...state,
    uninstallQueue: [...state.uninstallQueue, ...toRemove],
    installQueue: state.installQueue.filter(
      app => !unwanted.includes(app) || isRunning(state, 'install', app),
    ),
    updateAllQueue: state.updateAllQueue.filter(app => !unwanted.includes(app)),
  }
}

function isRunning({ currentAppOp }: AppManagerState, type: AppOperation['type'], name: string) {
  return currentAppOp?.type === type && currentAppOp.name === name
}

function finish(state: AppManagerState, { type, name }: AppOperation, blocks: number) {
  const others = state.installed.filter(app => app.name !== name)
  const without = (queue: string[]) => queue.filter(app => app !== name)
  const done = { ...state, currentAppOp: null, currentProgressSubject: null, dataQuestion: null }
  if (type === 'uninstall') {
    const uninstallQueue = without(state.uninstallQueue)
    return { ...done, installed: others, uninstallQueue }
  }
  const installQueue = without(state.installQueue)
  const version = state.appByName[name]?.version ?? ''
  return {
    ...done,
    installed: [...others, { name, version, blocks, updated: true }],
    installQueue,
    askedApps: installQueue.length > 0 ? state.askedApps : [],
    updateAllQueue: without(state.updateAllQueue),
    recentlyInstalledApps: [...without(state.recentlyInstalledApps), name],
  }
}
