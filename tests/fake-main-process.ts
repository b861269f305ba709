import type { IpcCalls, IpcEvents } from '#bridge-scripts/ipc-channels.ts'
import { installWindowBridge } from '#bridge-scripts/main-window-script.ts'
import {
  BOOTSTRAP_VERSION,
  type Bootstrap,
  WINDOW_BRIDGE_VERSION,
} from '#bridge-scripts/window-bridge.ts'
import { parseKeyPath, valueAt, withValueAt } from '#core/config/key-path.ts'

type Handlers = {
  [Channel in keyof IpcCalls]?: (...args: Parameters<IpcCalls[Channel]>) => unknown
}

export type FakeMainProcess = {
  /** What is stored, by namespace. */
  data: Record<string, unknown>
  send<Channel extends keyof IpcEvents>(channel: Channel, value: IpcEvents[Channel]): void
}

type Ipc = Parameters<typeof installWindowBridge>[0]
/** Kept beside the bridge: files that share a page load this module anew. */
const page = globalThis as { mainProcess?: { ipc: Ipc; bootstrap: Bootstrap } }

/**
 * Puts the real window bridge on the page, over a main process that keeps the database in memory.
 * Channels without a handler answer with nothing. Each call starts a new process.
 */
export function startFakeMainProcess(
  handlers: Handlers = {},
  bootstrap: Partial<Bootstrap> = {},
): FakeMainProcess {
  const data: Record<string, unknown> = {}
  const listeners = new Map<string, Set<(value: unknown) => void>>()
  const database = { ...memoryDatabase(data), ...handlers }
  const setKeys: IpcCalls['setKeys'] = async (namespace, changes) => {
    for (const { keyPath, value } of changes) await database.setKey?.(namespace, keyPath, value)
  }
  const channels = { setKeys, ...database } as Record<string, (...args: unknown[]) => unknown>
  const ipc: Ipc = {
    // As between processes: nobody gets the other's own objects.
    invoke: async (channel, ...args) =>
      structuredClone(await channels[channel]?.(...structuredClone(args))),
    on: (channel, listener) => {
      const known = listeners.get(channel) ?? new Set()
      listeners.set(channel, known.add(listener))
      return () => void known.delete(listener)
    },
    untilListsRead: async () => undefined,
  }

  const isFirst = !page.mainProcess
  page.mainProcess = { ipc, bootstrap: { ...emptyBootstrap, ...bootstrap } }
  if (isFirst) installOnce()
  return {
    data,
    send: (channel, value) => {
      for (const listener of listeners.get(channel) ?? []) listener(value)
    },
  }
}

function memoryDatabase(data: Record<string, unknown>): Handlers {
  const pathOf = (keyPath: string) => parseKeyPath(keyPath) ?? []
  return {
    getKey: (namespace, keyPath, defaultValue) =>
      valueAt(data[namespace], pathOf(keyPath)) ?? defaultValue,
    setKey: (namespace, keyPath, value) => {
      data[namespace] = withValueAt(data[namespace], pathOf(keyPath), value)
    },
    resetAll: () => {
      for (const namespace of Object.keys(data)) delete data[namespace]
    },
    hasBeenDecrypted: () => true,
    hasEncryptionKey: () => false,
    listDamagedFiles: () => [],
  }
}

const emptyBootstrap: Bootstrap = {
  version: BOOTSTRAP_VERSION,
  env: {},
  os: { platform: 'linux', type: 'Linux', hostname: 'test', release: '6.1.0' },
  distributionChannel: 'direct',
  store: {},
}

/** The page cannot replace its bridge, so this one asks the latest process. */
function installOnce(): void {
  const latest = () => page.mainProcess as NonNullable<typeof page.mainProcess>
  const bootstrap = Object.defineProperties(
    {},
    Object.fromEntries(
      Object.keys(emptyBootstrap).map(name => [
        name,
        { enumerable: true, get: () => latest().bootstrap[name as keyof Bootstrap] },
      ]),
    ),
  )
  installWindowBridge(
    {
      invoke: (channel, ...args) => latest().ipc.invoke(channel, ...args),
      on: (channel, listener) => latest().ipc.on(channel, listener),
      untilListsRead: () => latest().ipc.untilListsRead(),
    },
    WINDOW_BRIDGE_VERSION,
    bootstrap as Bootstrap,
    '/',
  )
}
