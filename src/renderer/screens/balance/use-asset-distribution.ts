import { useMemo } from 'react'
import { APP_VERSION } from '#core/env/app-version.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import { useDistribution } from '#core/portfolio/use-distribution.ts'
import { shallowAccountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import {
  blacklistedTokenIdsSelector,
  counterValueCurrencySelector,
  hideEmptyTokenAccountsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Options = {
  showEmptyAccounts?: boolean
  /** Counts the currencies of one asset together, whatever their network. */
  groupBy?: 'asset' | undefined
}

/** What the user holds, by asset. */
export function useAssetDistribution({ showEmptyAccounts = false, groupBy }: Options = {}) {
  return useDistribution({
    accounts: useAppSelector(shallowAccountsSelector),
    to: useAppSelector(counterValueCurrencySelector),
    hideEmptyTokenAccount: useAppSelector(hideEmptyTokenAccountsSelector),
    showEmptyAccounts,
    product: 'zvk',
    version: APP_VERSION,
    groupBy,
  })
}

/** Without what the user has hidden. */
export function useShownDistribution(options?: Options) {
  const distribution = useAssetDistribution(options)
  const { list } = distribution
  const hiddenIds = useAppSelector(blacklistedTokenIdsSelector)
  return { ...distribution, shown: useMemo(() => leaveOut(list, hiddenIds), [list, hiddenIds]) }
}

/** The shares of the others make up the whole, as their values make up the balance. */
export function leaveOut(
  list: DistributionItem[],
  hiddenIds: readonly string[],
): DistributionItem[] {
  const shown = list.filter(({ currency }) => !hiddenIds.includes(currency.id))
  const whole = shown.reduce((sum, { distribution }) => sum + distribution, 0)
  if (shown.length === list.length || whole === 0) return shown
  return shown.map(item => ({ ...item, distribution: item.distribution / whole }))
}
