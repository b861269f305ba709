import { assignFromAccountRaw, assignToAccountRaw } from '#core/accounts/staking-resources.ts'
import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { ConcordiumConfig } from './config.ts'

export type ConcordiumResources = {
  /** False for a key without an account on the chain. */
  isOnboarded: boolean
  publicKey: string
  // Of the credential that has opened the account, as far as this wallet has seen it.
  credId: string
  identityIndex: number
  credNumber: number
  ipIdentity: number
}
export type ConcordiumAccount = Account & { concordiumResources?: ConcordiumResources }
type ConcordiumAccountRaw = AccountRaw & { concordiumResources?: ConcordiumResources }

export const getConcordiumResources = (account: AccountLike): ConcordiumResources | undefined =>
  (account as ConcordiumAccount).concordiumResources

export const makeConcordiumResources = (
  known: Partial<ConcordiumResources> & Pick<ConcordiumResources, 'isOnboarded' | 'publicKey'>,
): ConcordiumResources => ({ credId: '', identityIndex: 0, credNumber: 0, ipIdentity: 0, ...known })

export const concordiumSerialization: AccountRawHooks<ConcordiumAccount> = {
  assignToAccountRaw(account, raw: ConcordiumAccountRaw) {
    assignToAccountRaw(account, raw)
    const { concordiumResources } = account
    if (concordiumResources) raw.concordiumResources = concordiumResources
  },
  assignFromAccountRaw(raw: ConcordiumAccountRaw, account) {
    assignFromAccountRaw(raw, account)
    const { concordiumResources } = raw
    if (concordiumResources) account.concordiumResources = concordiumResources
    const config = getCurrencyConfigForIdSafe<ConcordiumConfig>(account.currency.id)
    // What nobody updates any more would only mislead.
    if (!config?.enableTokens) delete account.subAccounts
  },
}
