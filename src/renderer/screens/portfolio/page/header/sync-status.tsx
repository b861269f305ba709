import { useSyncExternalStore } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { SyncPhase } from '#core/sync/use-sync-refresh.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { CheckmarkCircle, Refresh, Warning } from '#design/norva/icons/icon-set.tsx'
import { useWalletSyncUserState } from '#packages/wallet-sync/platform-wallet-sync/wallet-sync-user-state.ts'

type Props = {
  phase: SyncPhase
  /** The tickers of the accounts that could not be updated, joined by slashes. */
  failedAccounts: string
  refresh(): void
}

const looks = {
  syncing: { Icon: Refresh, color: 'text-muted', textKey: 'portfolio.sync.syncing' },
  synced: { Icon: CheckmarkCircle, color: 'text-muted', textKey: 'portfolio.sync.synced' },
  failed: { Icon: Warning, color: 'text-warning', textKey: 'portfolio.sync.failed' },
  offline: { Icon: Warning, color: 'text-warning', textKey: 'portfolio.sync.offline' },
}

/** Whether what the page shows holds. A click brings it up to date. */
export function SyncStatus({ phase, failedAccounts, refresh }: Props) {
  const { t } = useTranslation()
  const isOnline = useIsOnline()
  const { walletSyncError } = useWalletSyncUserState()
  const names = failedAccounts || (walletSyncError && t('walletSync.title'))
  const { Icon, color, textKey } = looks[isOnline ? phase : 'offline']
  const isSyncing = isOnline && phase === 'syncing'
  return (
    <button
      type="button"
      aria-busy={isSyncing}
      aria-disabled={isSyncing}
      title={t('common.sync.refresh')}
      className={cn(
        'flex max-w-400 cursor-pointer items-center gap-8 rounded-full px-12 py-8 body-2 outline-focus transition-colors hover:bg-base-transparent-hover focus-visible:outline-2',
        color,
      )}
      onClick={isSyncing ? undefined : refresh}
    >
      <Icon size={16} className={cn(isSyncing && 'animate-spin motion-reduce:animate-none')} />
      <span className="truncate">
        {names && isOnline && phase === 'failed'
          ? t('portfolio.sync.failedAccounts', { names })
          : t(textKey)}
      </span>
    </button>
  )
}

function useIsOnline(): boolean {
  return useSyncExternalStore(followConnection, () => navigator.onLine)
}

function followConnection(onChange: () => void): () => void {
  window.addEventListener('online', onChange)
  window.addEventListener('offline', onChange)
  return () => {
    window.removeEventListener('online', onChange)
    window.removeEventListener('offline', onChange)
  }
}
