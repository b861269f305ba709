import { useMemo } from 'react'
import type { AccountPair } from '#core/accounts/account-pairs.ts'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { type CountervaluesState, calculateAmount } from '#core/countervalues/rates.ts'
import type { Currency, Unit } from '#core/currencies/currency.ts'
import { getTagDerivationMode } from '#core/derivation/derivation-modes.ts'
import type { Account, AccountLike } from '#core/model/account.ts'

export type DetailedAccount = {
  id: string
  name: string
  ticker: string
  /** In the smallest unit. */
  balance: BigNumber
  balanceUnit: Unit
  /** In the smallest unit of the user's money; 0 without a price. */
  fiatValue: number
  address: string
  cryptoId: string
  /** The network of a token. */
  parentId?: string
}

export type ExtendedDetailedAccount = DetailedAccount & {
  account: AccountLike
  parentAccount?: Account
  /** The mark of a coin account that does not have the usual kind of addresses. */
  protocol?: string
}

type Input = {
  accountTuples: readonly AccountPair[]
  /** By account id, as far as they have a name. */
  accountNameMap: ReadonlyMap<string, string>
  isTokenCurrency: boolean
}

export function useDetailedAccounts(rates: CountervaluesState, counterCurrency: Currency) {
  return useMemo(() => {
    function calculateFiatValue(account: AccountLike): number {
      const pair = { from: getAccountCurrency(account), to: counterCurrency }
      return calculateAmount(rates, pair, account.balance)?.toNumber() ?? 0
    }

    function createExtendedDetailedAccounts(input: Input): ExtendedDetailedAccount[] {
      return input.accountTuples
        .map(pair => describe(pair, input, calculateFiatValue))
        .sort((a, b) => b.fiatValue - a.fiatValue)
    }

    return {
      calculateFiatValue,
      createExtendedDetailedAccounts,
      createBaseDetailedAccounts: (input: Input): DetailedAccount[] =>
        createExtendedDetailedAccounts(input).map(
          ({ account: _, parentAccount: _parent, protocol: _protocol, ...row }) => row,
        ),
    }
  }, [rates, counterCurrency])
}

function describe(
  { account: parent, subAccount }: AccountPair,
  { accountNameMap, isTokenCurrency }: Input,
  calculateFiatValue: (account: AccountLike) => number,
): ExtendedDetailedAccount {
  const token = isTokenCurrency ? subAccount : null
  const account = token ?? parent
  const { id, name, ticker, units } = getAccountCurrency(account)
  return {
    id: account.id,
    name: accountNameMap.get(parent.id) ?? name,
    ticker,
    balance: account.balance,
    balanceUnit: units[0],
    fiatValue: calculateFiatValue(account),
    address: parent.freshAddress,
    cryptoId: id,
    account,
    ...(token
      ? { parentId: token.token.parentCurrencyId, parentAccount: parent }
      : { protocol: getTagDerivationMode(parent.currency, parent.derivationMode) ?? '' }),
  }
}
