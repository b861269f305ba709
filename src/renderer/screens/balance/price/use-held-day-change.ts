import { useMemo } from 'react'
import { useCountervaluesState } from '#core/countervalues/use-countervalues.tsx'
import type { AccountLike } from '#core/model/account.ts'
import { getHeldChange } from '#core/portfolio/portfolio.ts'
import type { ValueChange } from '#core/portfolio/value-change.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useMarketDayChanges } from './use-market-day-changes.ts'

/** From the same figures as the changes of the single assets. */
export function useHeldDayChange(accounts: readonly AccountLike[]): ValueChange {
  const to = useAppSelector(counterValueCurrencySelector)
  const state = useCountervaluesState()
  const marketDayChanges = useMarketDayChanges()
  return useMemo(
    () => getHeldChange({ accounts, range: 'day', state, to, marketDayChanges }),
    [accounts, state, to, marketDayChanges],
  )
}
