import { useMemo } from 'react'
import { type AccountPair, getAccountPairsForCurrency } from '#core/accounts/account-pairs.ts'
import { getUnitRate } from '#core/countervalues/rates.ts'
import { useCountervaluesState } from '#core/countervalues/use-countervalues.tsx'
import { type CryptoOrTokenCurrency, isTokenCurrency } from '#core/currencies/currency.ts'
import { selectAccountName } from '#core/wallet-state/account-names.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useDetailedAccounts } from './detailed-accounts.ts'
import type { ShownAccount } from './modular-account-row.tsx'

/** The user's accounts that can hold the asset, the most valuable first. */
export function useAccountRows(asset: CryptoOrTokenCurrency) {
  const accounts = useAppSelector(accountsSelector)
  const names = useAppSelector(state => walletStateSelector(state).accountNames)
  const counterCurrency = useAppSelector(counterValueCurrencySelector)
  const rates = useCountervaluesState()
  const { createBaseDetailedAccounts } = useDetailedAccounts(rates, counterCurrency)
  const write = useAmountWriter()

  const accountTuples = useMemo(
    () => getAccountPairsForCurrency(asset, accounts).sort(compareBalances),
    [asset, accounts],
  )
  const detailedAccounts = useMemo(
    () =>
      createBaseDetailedAccounts({
        accountTuples,
        // With the default names too: several rows called "Bitcoin" could not be told apart.
        accountNameMap: new Map(
          accountTuples.map(({ account }) => [account.id, selectAccountName(names, account)]),
        ),
        isTokenCurrency: isTokenCurrency(asset),
      }),
    [createBaseDetailedAccounts, accountTuples, names, asset],
  )
  const hasPrice = getUnitRate(rates, { from: asset, to: counterCurrency }) !== undefined
  const rows = detailedAccounts.map(
    ({ balance, balanceUnit, fiatValue, ...row }): ShownAccount => ({
      ...row,
      balance: write(balanceUnit, balance),
      fiatValue: hasPrice ? write(counterCurrency.units[0], fiatValue) : undefined,
    }),
  )
  return { accountTuples, rows }
}

const balanceOf = ({ account, subAccount }: AccountPair) => (subAccount ?? account).balance

/** Accounts without a price keep this order. */
function compareBalances(a: AccountPair, b: AccountPair): number {
  return balanceOf(b).comparedTo(balanceOf(a)) ?? 0
}
