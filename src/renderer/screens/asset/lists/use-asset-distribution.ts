import { APP_VERSION } from '#core/env/app-version.ts'
import { useDistribution } from '#core/portfolio/use-distribution.ts'
import { shallowAccountsSelector } from '../../../shell/store/accounts/account-selectors.ts'
import {
  counterValueCurrencySelector,
  hideEmptyTokenAccountsSelector,
} from '../../../shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '../../../shell/store/use-store.ts'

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
