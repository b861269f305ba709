import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { assignFromAccountRaw, assignToAccountRaw } from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { TronVote } from './intent.ts'

export type Sides<Value> = { bandwidth?: Value; energy?: Value }

/** What a Tron account has beside its balance. Amounts are in sun. */
export type TronResources = {
  frozen: Sides<{ amount: BigNumber }>
  /** Can be withdrawn from the given time on. */
  unFrozen: Sides<{ amount: BigNumber; expireTime: Date }[]>
  /** Others use what it brings. */
  delegatedFrozen: Sides<{ amount: BigNumber }>
  /** Staked in the way that the chain has given up. */
  legacyFrozen: Sides<{ amount: BigNumber; expiredAt: Date }>
  /** The largest first. */
  votes: TronVote[]
  /** How many votes it can cast. */
  tronPower: number
  /** What is left of it. */
  energy: BigNumber
  /** In bytes: what everybody has, and what staking gained. */
  bandwidth: Record<'freeUsed' | 'freeLimit' | 'gainedUsed' | 'gainedLimit', BigNumber>
  unwithdrawnReward: BigNumber
  lastWithdrawnRewardDate?: Date
}

export type TronAccount = Account & { tronResources?: TronResources }
type TronAccountRaw = AccountRaw & { tronResources?: object }

export const getTronResources = (account: AccountLike): TronResources | undefined =>
  (account as TronAccount).tronResources

/** Tokens may come to an address that the chain has no account for. */
export function isTronAccountEmpty(account: TronAccount): boolean {
  const { tronResources: resources } = account
  return !!resources?.bandwidth.freeLimit.isZero() && listTokenAccounts(account).length === 0
}

export const tronSerialization: AccountRawHooks<TronAccount> = {
  assignToAccountRaw(account, raw: TronAccountRaw) {
    assignToAccountRaw(account, raw)
    if (account.tronResources) raw.tronResources = toTexts(account.tronResources)
  },
  assignFromAccountRaw(raw: TronAccountRaw, account) {
    assignFromAccountRaw(raw, account)
    if (raw.tronResources) account.tronResources = readTronResources(raw.tronResources)
  },
}

const amounts = new Set([
  'amount',
  'energy',
  'unwithdrawnReward',
  'freeUsed',
  'freeLimit',
  'gainedUsed',
  'gainedLimit',
])
const dates = new Set(['expireTime', 'expiredAt', 'lastWithdrawnRewardDate'])

/** From the stored form, or from what the chain's API tells. */
export function readTronResources(source: object): TronResources {
  return JSON.parse(JSON.stringify(toTexts(source)), (name, value) => {
    if (typeof value !== 'string') return value
    if (amounts.has(name)) return new BigNumber(value)
    return dates.has(name) ? new Date(value) : value
  })
}

/** Amounts as decimal texts, dates as ISO texts. */
const toTexts = (source: object): object =>
  JSON.parse(
    JSON.stringify(source, (_name, value) => (typeof value === 'bigint' ? String(value) : value)),
  )
