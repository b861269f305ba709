import { useMemo } from 'react'
import {
  flattenAccounts,
  getAccountCurrency,
  hasTokenAccountType,
} from '#core/accounts/account-parts.ts'
import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { useCountervaluesState } from '#core/countervalues/use-countervalues.tsx'
import type { Currency } from '#core/currencies/currency.ts'
import { useGetAssetDataQuery } from '#core/market/assets-data.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { type Distribution, getDistribution } from './distribution.ts'

type DistributionInput = {
  accounts: readonly Account[]
  to: Currency
  showEmptyAccounts?: boolean
  hideEmptyTokenAccount?: boolean
  /** Currencies that are left out. */
  hiddenIds?: readonly string[]
  /** "asset" counts the currencies of one asset together, whatever their network. */
  groupBy?: 'asset'
  /** Whom the assets service answers; needed to group. */
  product?: string
  version?: string
}

const nothingHidden: string[] = []

export function useDistribution(input: DistributionInput): Distribution & { isLoading: boolean } {
  const { accounts, to, groupBy, product = '', version = '' } = input
  const { showEmptyAccounts = false, hideEmptyTokenAccount = false } = input
  const { hiddenIds = nothingHidden } = input
  const rates = useCountervaluesState()
  const listed = useMemo(
    () =>
      flattenAccounts(accounts).filter(
        account =>
          isHolding(account) ||
          (showEmptyAccounts && !(hideEmptyTokenAccount && hasTokenAccountType(account))),
      ),
    [accounts, showEmptyAccounts, hideEmptyTokenAccount],
  )
  // Also of what is hidden: the service would else be asked anew whenever that changes.
  const currencyIds = useMemo(
    () => [...new Set(listed.map(account => getAccountCurrency(account).id))].sort(),
    [listed],
  )
  const { data: assets, isLoading } = useAskedAgain(
    useGetAssetDataQuery(
      { currencyIds, product, version },
      { skip: groupBy !== 'asset' || !currencyIds.length },
    ),
  )
  // Of an asset that is held on two networks, one may be hidden.
  const shown = useMemo(
    () => listed.filter(account => !hiddenIds.includes(getAccountCurrency(account).id)),
    [listed, hiddenIds],
  )
  const distribution = useMemo(
    () => getDistribution(shown, rates, to, groupBy === 'asset' ? assets : undefined),
    [shown, rates, to, groupBy, assets],
  )
  return useMemo(() => ({ ...distribution, isLoading }), [distribution, isLoading])
}

function isHolding(account: AccountLike): boolean {
  return account.balance.isGreaterThan(0)
}
