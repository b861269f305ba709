import {
  assignFromAccountRaw,
  assignToAccountRaw,
  emptyStakingResources,
} from '#core/accounts/staking-resources.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { StakingDelegation, StakingResourcesRaw } from '#core/model/staking.ts'

/** Rewards in other coins than the staked one: amounts in the smallest unit, by the coin's name. */
export type CosmosDelegation = StakingDelegation & { otherRewards?: Record<string, string> }

/** Where older versions kept what stands in `stakingResources` and in the account by now. */
type OlderResources = StakingResourcesRaw & { sequence?: number; publicKey?: string }
type OlderRaw = AccountRaw & {
  stakingResources?: OlderResources
  cosmosResources?: OlderResources
}

export const cosmosSerialization: AccountRawHooks = {
  assignToAccountRaw(account, raw) {
    assignToAccountRaw(account, raw)
    if (account.sequence !== undefined) raw.sequence = account.sequence
  },

  assignFromAccountRaw(raw: OlderRaw, account) {
    const {
      sequence: _sequence,
      publicKey: _key,
      ...resources
    } = raw.stakingResources ?? raw.cosmosResources ?? ({} as OlderResources)
    const older = { ...raw.cosmosResources, ...raw.stakingResources }
    assignFromAccountRaw({ ...raw, stakingResources: resources }, account)
    account.stakingResources ??= emptyStakingResources()
    account.sequence = raw.sequence ?? older.sequence ?? 0
    // An address stood there when nobody knew the key.
    if (!account.xpub || account.xpub === account.freshAddress) account.xpub = older.publicKey
  },
}
