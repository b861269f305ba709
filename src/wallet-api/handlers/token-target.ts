import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { getTokenAccount } from '#core/accounts/token-accounts.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { AppAccount } from './app-accounts.ts'
import { isCurrencyOfApp } from './app-currencies.ts'
import type { AppHost } from './app-host.ts'

/** The account of a token that the app names beside its main account, or the account itself. */
export async function findTarget(
  { manifest }: Pick<AppHost, 'manifest'>,
  account: AppAccount,
  tokenId: string | undefined,
): Promise<AppAccount> {
  if (tokenId === undefined) return account
  const { mainAccount } = account
  const token = isCurrencyOfApp(manifest, tokenId)
    ? await getCryptoAssetsStore().findTokenById(tokenId)
    : undefined
  if (token?.parentCurrencyId !== mainAccount.currency.id) {
    throw new Error(`token ${tokenId} unknown`)
  }
  const target = getTokenAccount(mainAccount, token)
  return { account: target, parentAccount: mainAccount, mainAccount }
}

/** The account as dialogs take it. */
export function toDialogAccount({ account, parentAccount }: AppAccount) {
  return hasTokenAccountType(account) ? { account, parentAccount } : { account }
}
