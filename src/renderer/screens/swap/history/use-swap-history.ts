import { useEffect, useEffectEvent, useState } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import type { Account } from '#core/model/account.ts'
import { mayStatusChange } from '#exchange/swap-service/leg-statuses.ts'
import { refreshAccountSwaps } from '#exchange/swap-service/refresh-swap-history.ts'
import { groupSwapHistoryByDay, type SwapHistoryDay } from '#exchange/swap-service/swap-history.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { updateAccountWithUpdater } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

const REFRESH_INTERVAL = 10_000

/** The user's swaps by day, and what becomes of those under way. Nothing until they are read. */
export function useSwapHistory(): SwapHistoryDay[] | undefined {
  const accounts = useAppSelector(accountsSelector)
  const days = useDays(accounts)
  const hasOpen = days?.some(({ data }) =>
    data.some(({ status, date }) => mayStatusChange(status, date)),
  )
  useRefresh(accounts, hasOpen ?? false)
  return days
}

function useDays(accounts: readonly Account[]): SwapHistoryDay[] | undefined {
  const [days, setDays] = useState<SwapHistoryDay[]>()
  useEffect(() => {
    let isLatest = true
    void groupSwapHistoryByDay(accounts).then(days => isLatest && setDays(days))
    return () => {
      isLatest = false
    }
  }, [accounts])
  return days
}

function useRefresh(accounts: readonly Account[], isNeeded: boolean) {
  const dispatch = useAppDispatch()
  const refresh = useEffectEvent(async () => {
    const changes = await Promise.all(
      accounts.map(async account => ({ account, update: await refreshAccountSwaps(account) })),
    )
    for (const { account, update } of changes) {
      if (update) dispatch(updateAccountWithUpdater(account.id, update))
    }
  })
  useEffect(() => {
    if (!isNeeded) return
    const tryToRefresh = () =>
      void refresh().catch(error =>
        appLogger.warn('the swaps could not be brought up to date', { error }),
      )
    tryToRefresh() // a swap's dialog asks at once, too: both say the same
    const timer = setInterval(tryToRefresh, REFRESH_INTERVAL)
    return () => clearInterval(timer)
  }, [isNeeded])
}
