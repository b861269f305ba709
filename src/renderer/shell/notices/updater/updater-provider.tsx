import { createContext, type ReactNode, useEffect, useMemo, useState } from 'react'
import type { UpdaterEvent } from '#bridge-scripts/window-bridge.ts'
import { getEnv } from '#core/env/env.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { quitAndInstallUpdate } from '#renderer/shell/persistence/leave-page.ts'

type UpdaterState = {
  /** Mostly what the main process said last. */
  status: string
  version?: string | undefined
  /** Whole percent. */
  downloadProgress: number
  error: null
}

export type UpdaterContextValue = UpdaterState & {
  setStatus(status: string): void
  quitAndInstall(): void
}

export const UpdaterContext = createContext<UpdaterContextValue | undefined>(undefined)

/** Follows the search for a newer version, which the main process does once. */
export function UpdaterProvider({ children }: { children: ReactNode }) {
  const [state, setState] = useState<UpdaterState>(() => ({
    status: 'idle',
    version: getEnv('DEBUG_UPDATE') ? '1.2.3' : undefined,
    downloadProgress: 0,
    error: null,
  }))

  useEffect(() => {
    const { updater } = getWindowBridge()
    const unsubscribe = updater.onStatus(event => setState(state => applyEvent(state, event)))
    updater.init().catch(error => appLogger.error('no search for updates', undefined, error))
    return unsubscribe
  }, [])

  const value = useMemo(
    () => ({
      ...state,
      setStatus: (status: string) => setState(state => ({ ...state, status })),
      quitAndInstall: () => {
        quitAndInstallUpdate().catch(error => {
          appLogger.error('the update cannot be installed', undefined, error)
          setState(state => ({ ...state, status: 'error' }))
        })
      },
    }),
    [state],
  )
  return <UpdaterContext value={value}>{children}</UpdaterContext>
}

function applyEvent(state: UpdaterState, { status, payload }: UpdaterEvent): UpdaterState {
  const { percent, version } = (payload ?? {}) as { percent?: number; version?: string }
  if (status === 'update-available') return { ...state, status, version }
  if (status !== 'download-progress') return { ...state, status }
  return { ...state, status, downloadProgress: Math.round(percent ?? 0) }
}
