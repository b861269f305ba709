import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'

export type MinaResources = {
  /** Somebody else produces blocks with the account's coins. */
  stakingActive: boolean
  delegateInfo?: { address: string }
}
type WithResources = { resources?: MinaResources }
export type MinaAccount = Account & WithResources

/** The address of the block producer, where there is one. */
export const getMinaDelegate = (account: AccountLike): string | undefined => {
  const { resources }: AccountLike & WithResources = account
  return resources?.stakingActive ? resources.delegateInfo?.address : undefined
}

export const minaSerialization: AccountRawHooks<MinaAccount> = {
  assignToAccountRaw({ resources }, raw: AccountRaw & WithResources) {
    if (resources) raw.resources = resources
  },
  assignFromAccountRaw({ resources }: AccountRaw & WithResources, account) {
    if (resources) account.resources = resources
  },
}
