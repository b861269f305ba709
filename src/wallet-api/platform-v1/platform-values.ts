import { getMainAccount, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import {
  type CryptoOrTokenCurrency,
  getCurrencyColor,
  isTokenCurrency,
  type Unit,
} from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { WalletState } from '#core/wallet-state/wallet-state.ts'
import { toWalletApiAccount } from '../handlers/app-accounts.ts'
import { toAppFamily } from '../manifests/family-names.ts'

/** An account as apps of the older interface see it. */
export type PlatformAccount = {
  id: string
  name: string
  address: string
  currency: string
  /** In the smallest unit, as is the next. */
  balance: BigNumber
  spendableBalance: BigNumber
  blockHeight: number
  lastSyncDate: Date
}

export function toPlatformAccount(
  accountNames: WalletState['accountNames'],
  account: AccountLike,
  parentAccount?: Account,
): PlatformAccount {
  if (hasTokenAccountType(account) && !parentAccount) {
    throw new Error("No 'parentAccount' account provided for token account")
  }
  const { id, name, address, currency } = toWalletApiAccount(
    { accountNames },
    account,
    parentAccount,
  )
  const { balance, spendableBalance } = account
  const { blockHeight, lastSyncDate } = getMainAccount(account, parentAccount)
  return { id, name, address, currency, balance, spendableBalance, blockHeight, lastSyncDate }
}

type CommonCurrency = {
  id: string
  ticker: string
  name: string
  color: string
  units: Pick<Unit, 'name' | 'code' | 'magnitude'>[]
}
export type PlatformCurrency = CommonCurrency &
  (
    | { type: 'CryptoCurrency'; family: string }
    /** The older interface knows no other standard, whatever the chain. */
    | { type: 'TokenCurrency'; standard: 'ERC20'; contract: string; parent: string }
  )

export function toPlatformCurrency(currency: CryptoOrTokenCurrency): PlatformCurrency {
  const { id, ticker, name } = currency
  const units = currency.units.map(({ name, code, magnitude }) => ({ name, code, magnitude }))
  const common = { id, ticker, name, color: getCurrencyColor(currency), units }
  if (!isTokenCurrency(currency)) {
    return { type: 'CryptoCurrency', ...common, family: toAppFamily(currency.family) }
  }
  const { contractAddress: contract, parentCurrencyId: parent } = currency
  return { type: 'TokenCurrency', standard: 'ERC20', ...common, contract, parent }
}
