import type { BigNumber } from '#core/amounts/big-number.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import type { CryptoCurrency, Unit } from '#core/currencies/currency.ts'
import { getTagDerivationMode } from '#core/derivation/derivation-modes.ts'
import type { Account } from '#core/model/account.ts'
import { selectAccountName } from '#core/wallet-state/account-names.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import {
  counterValueCurrencySelector,
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

export type AddAccountRowModel = {
  id: string
  name: string
  ticker: string
  cryptoId: string
  address: string
  /** In the smallest unit. */
  balance: BigNumber
  balanceUnit: Unit
  /** In the smallest unit; nothing without a price. */
  fiatValue?: BigNumber
  fiatUnit?: Unit
  locale: string
  discreet: boolean
  /** The mark of accounts that do not have the usual kind of addresses. */
  protocol: string
}

/** Describes an account that the wallet has. */
export function useExistingAccountRowModel(): (account: Account) => AddAccountRowModel {
  const describe = useRowModel()
  return account => describe(account, account.currency)
}

/** Describes what a scan for the currency found. */
export function useScannedAccountRowModel(
  currency: CryptoCurrency,
): (account: Account) => AddAccountRowModel {
  const describe = useRowModel()
  return account => describe(account, currency)
}

function useRowModel() {
  const names = useAppSelector(state => walletStateSelector(state).accountNames)
  const locale = useAppSelector(localeSelector)
  const discreet = useAppSelector(discreetModeSelector)
  const counterCurrency = useAppSelector(counterValueCurrencySelector)
  const convert = useCalculateCountervalueCallback({ to: counterCurrency })
  return (account: Account, currency: CryptoCurrency): AddAccountRowModel => ({
    id: account.id,
    name: selectAccountName(names, account),
    ticker: currency.ticker,
    cryptoId: currency.id,
    address: account.freshAddress,
    balance: account.balance,
    balanceUnit: currency.units[0],
    fiatValue: convert(currency, account.balance),
    fiatUnit: counterCurrency.units[0],
    locale,
    discreet,
    protocol: getTagDerivationMode(currency, account.derivationMode) ?? '',
  })
}
