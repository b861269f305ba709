import { listAwaited } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { AccountInfo, CoinApiContext } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import { fetchAccount } from './node/accounts.ts'

type Resources<Amount> = {
  /** Those that nobody has claimed yet. They are no part of the balance. */
  rewards: Amount
  /** How many assets the account accepts. */
  nbAssets: number
}
export type AlgorandResources = Resources<BigNumber>
export type AlgorandAccount = Account & { algorandResources?: AlgorandResources }
type AlgorandAccountRaw = AccountRaw & { algorandResources?: Resources<string> }

export const getAlgorandResources = (account: AccountLike): AlgorandResources | undefined =>
  (account as AlgorandAccount).algorandResources

/** Whatever the account sends brings all of them, and a claim after it would cost its fee for nothing. */
export const getClaimableRewards = (account: AccountLike): BigNumber =>
  (listAwaited(account).length === 0 && getAlgorandResources(account)?.rewards) || new BigNumber(0)

export async function getAccountInfo(
  context: CoinApiContext,
  address: string,
): Promise<AccountInfo> {
  const { 'pending-rewards': rewards, assets = [] } = await fetchAccount(context, address)
  return { type: 'algorand', rewards: BigInt(rewards), nbAssets: assets.length }
}

export const readAlgorandResources = ({ rewards, nbAssets }: AccountInfo): AlgorandResources => ({
  rewards: new BigNumber(String(rewards)),
  nbAssets: Number(nbAssets),
})

export const algorandSerialization: AccountRawHooks<AlgorandAccount> = {
  assignToAccountRaw({ algorandResources }, raw: AlgorandAccountRaw) {
    if (!algorandResources) return
    const { rewards, nbAssets } = algorandResources
    raw.algorandResources = { rewards: rewards.toFixed(), nbAssets }
  },
  assignFromAccountRaw({ algorandResources }: AlgorandAccountRaw, account) {
    if (!algorandResources) return
    const { rewards, nbAssets } = algorandResources
    account.algorandResources = { rewards: new BigNumber(rewards), nbAssets }
  },
  toOperationExtraRaw: extra => mapRewards(extra, rewards => new BigNumber(rewards).toFixed()),
  fromOperationExtraRaw: raw =>
    mapRewards(raw as Operation['extra'], rewards => new BigNumber(rewards)),
}

const mapRewards = (
  extra: Operation['extra'],
  convert: (rewards: BigNumber.Value) => unknown,
): Operation['extra'] => (extra?.rewards ? { ...extra, rewards: convert(extra.rewards) } : extra)
