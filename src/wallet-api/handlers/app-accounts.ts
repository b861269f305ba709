import { getAccountAlias } from '#core/accounts/account-alias.ts'
import {
  getAccountCurrency,
  getMainAccount,
  hasTokenAccountType,
} from '#core/accounts/account-parts.ts'
import { findLoadedAccountBridge, getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { selectAccountName } from '#core/wallet-state/account-names.ts'
import type { WalletState } from '#core/wallet-state/wallet-state.ts'
import { type KnownAccount, listKnownAccounts } from '#exchange/known-accounts.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'
import type { WalletApiAccount } from '../types/wallet-api-account.ts'
import { isCurrencyOfApp } from './app-currencies.ts'

/** An account that the app may know of. */
export type AppAccount = KnownAccount

/** Of some accounts, those in the currencies of the app's manifest. */
export function accountsOfApp(
  manifest: Pick<KovaAppManifest, 'currencies'>,
  accounts: readonly Account[],
): AppAccount[] {
  return listKnownAccounts(accounts).filter(({ account }) =>
    isCurrencyOfApp(manifest, getAccountCurrency(account).id),
  )
}

export function toWalletApiAccount(
  { accountNames }: Pick<WalletState, 'accountNames'>,
  account: AccountLike,
  parentAccount?: Account | null,
): WalletApiAccount {
  const mainAccount = getMainAccount(account, parentAccount)
  const isToken = hasTokenAccountType(account)
  return {
    id: getAccountAlias(account.id),
    name: isToken
      ? `${selectAccountName(accountNames, mainAccount)} (${account.token.ticker})`
      : selectAccountName(accountNames, account),
    address: mainAccount.freshAddress,
    currency: getAccountCurrency(account).id,
    balance: getBalance(account, mainAccount),
    spendableBalance: getSpendableBalance(account, mainAccount),
    blockHeight: mainAccount.blockHeight,
    lastSyncDate: mainAccount.lastSyncDate,
    ...(isToken && { parentAccountId: getAccountAlias(mainAccount.id) }),
    ...(mainAccount.readiness && { readiness: mainAccount.readiness }),
  }
}

function getBalance(account: AccountLike, mainAccount: Account) {
  const bridge = findLoadedAccountBridge(getFamilyOfAccount(mainAccount))
  const own = hasTokenAccountType(account)
    ? bridge?.getWalletApiTokenBalance?.(account)
    : bridge?.getWalletApiBalance?.(account)
  return own ?? account.balance
}

/** Some families can spend less for an app than for their own screens. */
function getSpendableBalance(account: AccountLike, mainAccount: Account) {
  const bridge = findLoadedAccountBridge(getFamilyOfAccount(mainAccount))
  const own = hasTokenAccountType(account)
    ? bridge?.getWalletApiTokenBalance?.(account)
    : bridge?.getWalletApiSpendableBalance?.(account)
  return own ?? account.spendableBalance
}
