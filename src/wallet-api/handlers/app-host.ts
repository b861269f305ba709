import type { Account } from '#core/model/account.ts'
import type { WalletState } from '#core/wallet-state/wallet-state.ts'
import { resolveWalletApiAccountId } from '#exchange/known-accounts.ts'
import type { AppPage } from '../server/app-page.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'
import type { WalletApiUiHooks } from '../types/ui-hooks.ts'
import { type AppAccount, accountsOfApp } from './app-accounts.ts'
import type { CurrencySource } from './app-currencies.ts'
import type { WalletApiTracker } from './tracker.ts'

/** What the wallet gives to the handlers of one embedded app. */
export type AppHost = CurrencySource & {
  manifest: KovaAppManifest
  /** Those that the user has chosen for the app, as they are now: it cannot learn of any other. */
  getAccounts(): readonly Account[]
  /** The app has got this account, or one of its tokens, from the user. */
  rememberChosen(account: Account): void
  getWalletState(): Pick<WalletState, 'accountNames'>
  /** The page that asks. */
  getPage(): AppPage
  uiHooks: WalletApiUiHooks
  tracking: WalletApiTracker
  /** Send payments past the public queue. */
  mevProtected?: boolean
}

export function getAppAccounts({ manifest, getAccounts }: AppHost): AppAccount[] {
  return accountsOfApp(manifest, getAccounts())
}

/** An account that the app may not use is as unknown as one that does not exist. */
export function getAppAccount(host: AppHost, walletApiId: string): AppAccount {
  const account = resolveWalletApiAccountId(getAppAccounts(host), walletApiId)
  if (!account) throw new Error(`accountId ${walletApiId} unknown`)
  return account
}
