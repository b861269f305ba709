import { APP_VERSION } from '#core/env/app-version.ts'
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
  /** Currencies that are left out. */
  hiddenIds?: readonly string[]
}

/** What the user holds, by asset. */
export function useAssetDistribution({ showEmptyAccounts = false, ...options }: Options = {}) {
  return useDistribution({
    accounts: useAppSelector(shallowAccountsSelector),
    to: useAppSelector(counterValueCurrencySelector),
    hideEmptyTokenAccount: useAppSelector(hideEmptyTokenAccountsSelector),
    showEmptyAccounts,
    product: 'zvk',
    version: APP_VERSION,
    ...options,
  })
}

/** Without what the user has hidden, so that the values make up the balance. */
export function useShownDistribution(options?: Omit<Options, 'hiddenIds'>) {
  return useAssetDistribution({
    ...options,
    hiddenIds: useAppSelector(blacklistedTokenIdsSelector),
  })
}
