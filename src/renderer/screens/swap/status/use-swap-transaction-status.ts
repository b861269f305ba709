import { useEffect, useEffectEvent, useReducer, useRef, useState } from 'react'
import { flattenAccounts, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import type { Account } from '#core/model/account.ts'
import { isSwapUnsettled } from '#core/model/swap-history.ts'
import { useBridgeSyncDispatch } from '#core/sync/use-bridge-sync.ts'
import { computeSwapLegStatuses, isSwapPending } from '#exchange/swap-service/leg-statuses.ts'
import {
  initSwapStatusPollingState,
  swapStatusPollingReducer,
} from '#exchange/swap-service/status-polling.ts'
import {
  resolveSwapTransactionStatus,
  type SwapStatusDetails,
} from '#exchange/swap-service/swap-status.ts'

export type SwapTransactionStatusParams = {
  swapId: string
  provider?: string | undefined
  /** Opened when the swap is settled before there is anything to see. */
  redirectUrl?: string | undefined
}

/** Milliseconds. */
const POLL_INTERVAL = 60_000
const SYNC_INTERVAL = 10_000
/** How long a swap with a `redirectUrl` may settle unseen. */
const SOFT_DEADLINE = 5000

type Props = {
  params: SwapTransactionStatusParams
  accounts: readonly Account[]
  onAutoRedirect(url: string): void
}

/** Follows a swap: the provider is asked, and the account that pays is kept up to date. */
export function useSwapTransactionStatus({ params, accounts, onAutoRedirect }: Props) {
  const { swapId, provider, redirectUrl } = params
  const [polling, dispatch] = useReducer(
    swapStatusPollingReducer,
    undefined,
    initSwapStatusPollingState,
  )
  const [answer, setAnswer] = useState<SwapStatusDetails>()

  const ask = useEffectEvent(() =>
    resolveSwapTransactionStatus({ swapId, ...(provider && { provider }) }, { accounts }),
  )
  useEffect(() => {
    let isStopped = false
    let timer: ReturnType<typeof setTimeout> | undefined
    async function poll() {
      const found = await ask().catch(() => undefined) // tried again below
      if (isStopped) return
      const details = found && 'provider' in found ? found : undefined
      if (details) setAnswer(details)
      if (details?.status) {
        const { status, finalAmount } = details
        const answer = { swapId, provider: details.provider, status }
        dispatch({
          type: 'POLL_SUCCEEDED',
          status: { ...answer, ...(finalAmount && { finalAmount }) },
        })
      }
      if (!details?.status || isSwapUnsettled(details.status))
        timer = setTimeout(poll, POLL_INTERVAL)
    }
    void poll()
    return () => {
      isStopped = true
      clearTimeout(timer)
    }
  }, [swapId])

  useEffect(() => {
    const wait = redirectUrl ? SOFT_DEADLINE : 0
    const timer = setTimeout(() => dispatch({ type: 'SOFT_DEADLINE_REACHED' }), wait)
    return () => clearTimeout(timer)
  }, [redirectUrl])

  const isLedOn = useRef(false)
  const leadOn = useEffectEvent(() => {
    if (!redirectUrl || isLedOn.current) return
    isLedOn.current = true
    onAutoRedirect(redirectUrl)
  })
  const { phase, latestStatus, shouldAutoRedirect } = polling
  useEffect(() => {
    if (shouldAutoRedirect) leadOn()
  }, [shouldAutoRedirect])

  const isSettled = phase === 'settled_visible'
  useSyncedPayer(isSettled ? undefined : answer, accounts)
  return {
    phase,
    latestStatus,
    isSettled,
    details: answer && withLegsOnChain(answer, accounts),
    isInitialLoading: phase === 'polling_hidden' && !latestStatus,
  }
}

/** The chain tells sooner than the provider that the money has left. */
function withLegsOnChain(
  details: SwapStatusDetails,
  accounts: readonly Account[],
): SwapStatusDetails {
  const { operationHash, status: providerStatus } = details
  if (!operationHash) return details
  const legs = computeSwapLegStatuses({
    accounts: flattenAccounts(accounts),
    operationHash,
    providerStatus,
  })
  return legs.sendStatus && !isSwapPending(legs.sendStatus) ? { ...details, ...legs } : details
}

function useSyncedPayer(details: SwapStatusDetails | undefined, accounts: readonly Account[]) {
  const sync = useBridgeSyncDispatch()
  const { fromAccountId, operationHash } = details ?? {}
  const payer = flattenAccounts(accounts).find(({ id }) => id === fromAccountId)
  const accountId = payer && hasTokenAccountType(payer) ? payer.parentId : fromAccountId
  const isNeeded = accountId !== undefined && operationHash !== undefined
  useEffect(() => {
    if (!isNeeded) return
    const timer = setInterval(
      () =>
        sync({
          type: 'SYNC_SOME_ACCOUNTS',
          accountIds: [accountId],
          priority: 100,
          reason: 'swap-transaction-status',
        }),
      SYNC_INTERVAL,
    )
    return () => clearInterval(timer)
  }, [sync, accountId, isNeeded])
}
