import { assignFromAccountRaw, assignToAccountRaw } from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { AccountInfo } from '#core/model/coin-api.ts'
import { fetchAccount, readCoins } from './node/accounts.ts'

type Resources<Amount> = {
  /** -1 when the account takes every token. */
  maxAutomaticTokenAssociations: number
  isAutoTokenAssociationEnabled: boolean
  /** With whom all of its coins are staked. */
  delegation: { nodeId: number; delegated: Amount; pendingReward: Amount } | null
}
export type HederaResources = Resources<BigNumber>
export type HederaAccount = Account & { hederaResources?: HederaResources }
type HederaAccountRaw = AccountRaw & { hederaResources?: Resources<string> }

export const getHederaResources = (account: AccountLike): HederaResources | undefined =>
  (account as HederaAccount).hederaResources

export async function getAccountInfo(address: string): Promise<AccountInfo> {
  const account = await fetchAccount(address)
  if (!account) return { type: 'none' }
  return {
    type: 'hedera',
    stakedNodeId: account.staked_node_id ?? null,
    balance: readCoins(account),
    pendingReward: BigInt(account.pending_reward ?? 0),
    maxAutomaticTokenAssociations: account.max_automatic_token_associations ?? 0,
  }
}

export function readHederaResources(info: AccountInfo): HederaResources {
  const { stakedNodeId, balance, pendingReward, maxAutomaticTokenAssociations } = info
  const isStaked = typeof stakedNodeId === 'number' && stakedNodeId >= 0
  return {
    maxAutomaticTokenAssociations: Number(maxAutomaticTokenAssociations),
    isAutoTokenAssociationEnabled: maxAutomaticTokenAssociations === -1,
    delegation: isStaked
      ? {
          nodeId: stakedNodeId,
          delegated: new BigNumber(String(balance)),
          pendingReward: new BigNumber(String(pendingReward)),
        }
      : null,
  }
}

const mapAmounts = <From, To>(resources: Resources<From>, convert: (amount: From) => To) => {
  const { delegation } = resources
  return {
    ...resources,
    delegation: delegation && {
      ...delegation,
      delegated: convert(delegation.delegated),
      pendingReward: convert(delegation.pendingReward),
    },
  }
}

export const hederaSerialization: AccountRawHooks<HederaAccount> = {
  assignToAccountRaw(account, raw: HederaAccountRaw) {
    assignToAccountRaw(account, raw)
    const { hederaResources } = account
    if (hederaResources) {
      raw.hederaResources = mapAmounts(hederaResources, amount => amount.toFixed())
    }
  },
  assignFromAccountRaw(raw: HederaAccountRaw, account) {
    assignFromAccountRaw(raw, account)
    const { hederaResources } = raw
    if (hederaResources) {
      account.hederaResources = mapAmounts(hederaResources, text => new BigNumber(text))
    }
    account.swapHistory = account.swapHistory.map(swap => ({
      ...swap,
      operationId: repairOperationId(account.id, swap.operationId),
    }))
  },
}

/** Older versions wrote the hash in the letters that may stand in addresses. */
function repairOperationId(accountId: string, operationId: string): string {
  const start = `${accountId}-`
  const end = operationId.lastIndexOf('-')
  if (!operationId.startsWith(start) || end < start.length) return operationId
  const hash = operationId.slice(start.length, end).replaceAll('-', '+').replaceAll('_', '/')
  return start + hash + operationId.slice(end)
}
