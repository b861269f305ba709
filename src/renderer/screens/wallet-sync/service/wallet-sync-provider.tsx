import {
  type ReactNode,
  useCallback,
  useEffect,
  useEffectEvent,
  useMemo,
  useRef,
  useState,
} from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { appLogger } from '#core/log/app-logger.ts'
import type { WalletSyncUserState } from '#core/sync/use-sync-refresh.ts'
import { trustchainSelector } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import type { WalletSync } from '#packages/wallet-sync/platform-wallet-sync/wallet-sync.ts'
import { WalletSyncUserStateContext } from '#packages/wallet-sync/platform-wallet-sync/wallet-sync-user-state.ts'
import { useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'
import { isLockedSelector } from '#renderer/shell/store/application.slice.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'

type Status = Omit<WalletSyncUserState, 'onUserRefresh'>

const idle: Status = { visualPending: false, walletSyncError: null }
const REMOVAL_TOAST = 'wallet-sync-removal'

/** Keeps the wallet in step with the others of its key ring, while it is open and in one. */
export function WalletSyncProvider({ children }: { children: ReactNode }) {
  const store = useAppStore()
  const { enabled, params } = useFeature('zvkWalletSync')
  const isLocked = useAppSelector(isLockedSelector)
  const rootId = useAppSelector(state => trustchainSelector(state)?.rootId)
  const isActive = enabled && !isLocked && Boolean(rootId)
  const watchConfig = params?.watchConfig
  const walletSync = useRef<WalletSync>(undefined)
  const [status, setStatus] = useState(idle)
  const { t } = useTranslation()
  const { pushToast, dismissToast } = useToasts()
  const tellOfRemoval = useEffectEvent(() =>
    pushToast({
      id: REMOVAL_TOAST,
      icon: 'warning',
      title: t('walletSync.removed.title'),
      text: t('walletSync.removed.description'),
    }),
  )

  const forgetRemoval = useEffectEvent(() => dismissToast(REMOVAL_TOAST))

  // biome-ignore lint/correctness/useExhaustiveDependencies: another key ring is a new beginning
  useEffect(() => {
    if (!isActive) return
    forgetRemoval()
    const stop = followWhenLoaded(store, loaded => {
      walletSync.current = loaded
      const statuses = loaded.status.subscribe(setStatus)
      const removals = loaded.removals.subscribe(() => tellOfRemoval())
      const stopFollowing = loaded.follow(watchConfig)
      return () => {
        stopFollowing()
        statuses.unsubscribe()
        removals.unsubscribe()
      }
    })
    return () => {
      stop()
      walletSync.current = undefined
      setStatus(idle)
    }
  }, [isActive, rootId, store, watchConfig])

  const onUserRefresh = useCallback(() => walletSync.current?.refresh(), [])
  const userState = useMemo(() => ({ ...status, onUserRefresh }), [status, onUserRefresh])
  return <WalletSyncUserStateContext value={userState}>{children}</WalletSyncUserStateContext>
}

/** Most start without a key ring, and need none of its code. */
function followWhenLoaded(store: AppStore, follow: (walletSync: WalletSync) => () => void) {
  let isStopped = false
  let stop = () => {}
  import('./wallet-sync-service.ts')
    .then(({ getWalletSync }) => {
      if (!isStopped) stop = follow(getWalletSync(store))
    })
    .catch(error => appLogger.critical(error, 'the wallet sync does not start'))
  return () => {
    isStopped = true
    stop()
  }
}
