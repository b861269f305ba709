import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { flattenAccounts, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import type { AccountLike } from '#core/model/account.ts'
import { openedByLink } from '#renderer/shell/deep-links/opened-by-link.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { type AppInputs, isDappManifest } from '#wallet-api/manifests/app-url.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'

/** What the wallet's own screen reads of them. */
const forWallet = ['customDappUrl', 'returnTo', 'walletAccountId', ...Object.keys(openedByLink)]

/**
 * What the address of an app tells it. An account's own id may hold its extended public key, so the app
 * gets the alias; but dapps know the accounts of EVM chains by their ids, which say no more than the
 * address.
 */
export function toAppInputs(
  asked: Record<string, unknown>,
  manifest: KovaAppManifest,
  state: RendererState,
): AppInputs {
  const accounts = flattenAccounts(accountsSelector(state))
  const isDapp = isDappManifest(manifest)
  const inputs = Object.entries(asked).flatMap(([name, value]) => {
    if (forWallet.includes(name)) return []
    if (typeof value === 'number' || typeof value === 'boolean') return [[name, value]]
    if (typeof value !== 'string') return []
    const account = accounts.find(({ id }) => id === value)
    return [[name, account && !(isDapp && isEvm(account)) ? getAccountAlias(value) : value]]
  })
  return Object.fromEntries(inputs)
}

const isEvm = (account: AccountLike) =>
  !hasTokenAccountType(account) && account.currency.family === 'evm'
