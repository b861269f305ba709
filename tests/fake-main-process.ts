import type { IpcCalls, IpcEvents } from '#bridge-scripts/ipc-channels.ts'
import { installWindowBridge } from '#bridge-scripts/main-window-script.ts'
import {
  BOOTSTRAP_VERSION,
  type Bootstrap,
  WINDOW_BRIDGE_VERSION,
} from '#bridge-scripts/window-bridge.ts'
import { parseKeyPath, valueAt, withValueAt } from '#core/config/key-path.ts'

type Handlers = { [Channel in keyof IpcCalls]?: (...args: Parameters<IpcCalls[Channel]>) => unknown }

export type FakeMainProcess = {
  /** What is stored, by namespace. */
  data: Record<string, unknown>
  send<Channel extends keyof IpcEvents>(channel: Channel, value: IpcEvents[Channel]): void
}

/**
 * Puts the real window bridge on the page, over a main process that keeps the database in memory.
 * Channels without a handler answer with nothing.
 */
export function startFakeMainProcess(
  handlers: Handlers = {},
  bootstrap: Partial<Bootstrap> = {},
): FakeMainProcess {
  const data: Record<string, unknown> = {}
  const listeners = new Map<string, Set<(value: unknown) => void>>()
  const channels: Handlers = {
    getKey: (namespace, keyPath, defaultValue) =>
      valueAt(data[namespace], parseKeyPath(keyPath) ?? []) ?? defaultValue,
    setKey: (namespace, keyPath, value) => {
      data[namespace] = withValueAt(data[namespace], parseKeyPath(keyPath) ?? [], value)
    },
    resetAll: () => {
      for (const namespace of Object.keys(data)) delete data[namespace]
    },
    hasBeenDecrypted: () => true,
    hasEncryptionKey: () => false,
    listDamagedFiles: () => [],
    ...handlers,
  }
  const ipc = {
    async invoke(channel: string, ...args: unknown[]) {
      const handle = channels[channel as keyof IpcCalls] as ((...args: unknown[]) => unknown) | undefined
      // As between processes: nobody gets the other's own objects.
      return structuredClone(await handle?.(...structuredClone(args)))
    },
    on(channel: string, listener: (value: unknown) => void) {
      const known = listeners.get(channel) ?? new Set()
      listeners.set(channel, known.add(listener))
      return () => void known.delete(listener)
    },
  }
  const defaults: Bootstrap = {
    version: BOOTSTRAP_VERSION,
    env: {},
    os: { platform: 'linux', type: 'Linux', hostname: 'test', release: '6.1.0' },
    distributionChannel: 'direct',
    store: {},
  }
  installWindowBridge(ipc, WINDOW_BRIDGE_VERSION, { ...defaults, ...bootstrap }, '/')
  return {
    data,
    send: (channel, value) => {
      for (const listener of listeners.get(channel) ?? []) listener(value)
    },
  }
}
