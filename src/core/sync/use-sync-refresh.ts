import { useCallback, useEffect, useRef, useState } from 'react'
import { useCountervaluesPolling } from '#core/countervalues/use-countervalues.tsx'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { SYNC_ALL_ACCOUNTS } from './sync-queue.ts'
import { useBridgeSyncDispatch, useGlobalSyncState } from './use-bridge-sync.ts'

/** What the user sees of the sync between installations of the wallet. */
export type WalletSyncUserState = {
  visualPending: boolean
  walletSyncError: Error | null
  onUserRefresh(): void
}

export type SyncRefreshState = {
  isPending: boolean
  /** Does not flicker between two syncs. */
  stablePending: boolean
  hasCvOrBridgeError: boolean
  hasWalletSyncError: boolean
  cvPending: boolean
  triggerRefresh(): void
}

const STABLE_TIME = 200

/** Everything that a refresh of the wallet takes, as one. */
export function useSyncRefreshState(walletSync: WalletSyncUserState): SyncRefreshState {
  const { visualPending, walletSyncError, onUserRefresh } = walletSync
  const { pending: cvPending, error: cvError, poll } = useCountervaluesPolling()
  const accounts = useGlobalSyncState()
  const dispatch = useBridgeSyncDispatch()

  const isPending = cvPending || accounts.pending || visualPending
  const triggerRefresh = useCallback(() => {
    tryPausedServices()
    onUserRefresh()
    void poll()
    dispatch({ type: SYNC_ALL_ACCOUNTS, priority: 5, reason: 'user-click' })
  }, [onUserRefresh, poll, dispatch])

  return {
    isPending,
    stablePending: useLingering(isPending, STABLE_TIME),
    hasCvOrBridgeError: !isPending && (!!cvError || accounts.hasError),
    hasWalletSyncError: !!walletSyncError,
    cvPending,
    triggerRefresh,
  }
}

/** True at once, and false only when it has been false for so many milliseconds. */
function useLingering(isOn: boolean, duration: number): boolean {
  const [lingers, setLingers] = useState(isOn)
  if (isOn && !lingers) setLingers(true)
  useEffect(() => {
    if (isOn) return
    const timer = setTimeout(() => setLingers(false), duration)
    return () => clearTimeout(timer)
  }, [isOn, duration])
  return isOn || lingers
}

export type SyncPhase = 'syncing' | 'synced' | 'failed'

/** Errors may still come in when a sync has just ended. */
const SETTLE_TIME = 3000

/** How the latest sync went, or that one is on its way. */
export function useSyncOutcomeState(
  syncing: boolean,
  stablePending: boolean,
  hasError: boolean,
): SyncPhase {
  const [phase, setPhase] = useState<SyncPhase>(() => (syncing ? 'syncing' : outcome(hasError)))
  const hasBegun = useRef(syncing || stablePending)
  const latestError = useRef(hasError)

  useEffect(() => {
    latestError.current = hasError
    // What fails or recovers between two syncs, such as the one with other installations.
    if (!stablePending && !hasBegun.current) setPhase(outcome(hasError))
  }, [stablePending, hasError])

  useEffect(() => {
    if (syncing) {
      hasBegun.current = true
      setPhase('syncing')
    }
    if (syncing || stablePending) return
    const settle = () => {
      hasBegun.current = false
      setPhase(outcome(latestError.current))
    }
    if (!hasBegun.current || latestError.current) return settle()
    const timer = setTimeout(settle, SETTLE_TIME)
    return () => clearTimeout(timer)
  }, [syncing, stablePending])

  return syncing ? 'syncing' : phase
}

function outcome(hasError: boolean): SyncPhase {
  return hasError ? 'failed' : 'synced'
}

type RefreshPhase = { clickToken: unknown; step: 'idle' | 'waiting' | 'syncing' }

/** True from a click on the refresh button until the sync that follows it has ended. */
export function useRefreshButtonPhase(stablePending: boolean, clickToken: unknown): boolean {
  const [phase, setPhase] = useState<RefreshPhase>({ clickToken, step: 'idle' })
  const next = nextPhase(phase, stablePending, clickToken)
  if (next !== phase) setPhase(next)
  return next.step !== 'idle'
}

function nextPhase(phase: RefreshPhase, isPending: boolean, clickToken: unknown): RefreshPhase {
  const isClicked = !Object.is(phase.clickToken, clickToken)
  const step = isClicked ? 'waiting' : phase.step
  if (step === 'waiting' && isPending) return { clickToken, step: 'syncing' }
  if (step === 'syncing' && !isPending) return { clickToken, step: 'idle' }
  return isClicked ? { clickToken, step } : phase
}

type FrozenBalanceInput<Balance> = {
  rawBalanceAvailable: boolean
  syncPhase: SyncPhase
  latestBalance: Balance
  shouldFreezeOnSync: boolean
  /** Narrows the time of freezing; without it, that is the whole sync. */
  cvPending?: boolean
}

/** A balance that does not jump while the amounts and the rates behind it come in one by one. */
export function useFrozenBalanceDuringSync<Balance>({
  rawBalanceAvailable,
  syncPhase,
  latestBalance,
  shouldFreezeOnSync,
  cvPending,
}: FrozenBalanceInput<Balance>) {
  const isLoading = cvPending ?? syncPhase === 'syncing'
  const settledBalance = useRef(latestBalance)
  useEffect(() => {
    if (!isLoading) settledBalance.current = latestBalance
  }, [isLoading, latestBalance])

  const [wasAvailable, setWasAvailable] = useState(rawBalanceAvailable)
  const balanceAvailable = rawBalanceAvailable && (wasAvailable || !isLoading)
  if (balanceAvailable !== wasAvailable) setWasAvailable(balanceAvailable)

  return {
    balanceAvailable,
    displayedBalance: isLoading && shouldFreezeOnSync ? settledBalance.current : latestBalance,
    isLoading,
  }
}
