/** What somebody can have without burning coins for it. */
export type Resource = 'BANDWIDTH' | 'ENERGY'

export type TronAccount = {
  /** In sun, as all amounts of the coin. */
  balance: number
  staked: Record<Resource, number>
  /** Its own stake, which brings others energy or bandwidth. */
  lent: { to: string; resource: Resource; amount: number }[]
  unstaking: { resource: Resource; amount: number; freeAt: number }[]
  votes: { address: string; count: number }[]
  votingSince: number
  claimedAt?: number
  /** Of somebody who lends it. */
  rentedEnergy: number
  /** What came free with each day, and what the stake brings. */
  used: Record<Resource | 'free', number>
  /** Tokens that are no contracts, by their number. */
  assets: Map<string, number>
}

export type State = {
  accounts: Map<string, TronAccount>
  /** Amounts by contract and owner. An address needs no account to have some. */
  tokens: Map<string, Map<string, bigint>>
}

export const TRX = 1_000_000

export const prices = {
  getTransactionFee: 1000,
  getEnergyFee: 100,
  getMemoFee: TRX,
  getCreateNewAccountFeeInSystemContract: TRX,
  getCreateAccountFee: 100_000,
}

export const FREE_BANDWIDTH = 600

/** For each TRX that is staked. */
const yields: Record<Resource, number> = { BANDWIDTH: 1, ENERGY: 10 }

/** Milliseconds. It is 14 days elsewhere. */
export const UNSTAKING_TIME = 120_000

/** For each vote and second. */
const REWARD = 100

export const openAccount = (): TronAccount => ({
  balance: 0,
  staked: { BANDWIDTH: 0, ENERGY: 0 },
  lent: [],
  unstaking: [],
  votes: [],
  votingSince: 0,
  rentedEnergy: 0,
  used: { BANDWIDTH: 0, ENERGY: 0, free: 0 },
  assets: new Map(),
})

export const getLimit = (account: TronAccount, resource: Resource): number =>
  Math.floor((account.staked[resource] / TRX) * yields[resource]) +
  (resource === 'ENERGY' ? account.rentedEnergy : 0)

export const getVotingPower = ({ staked, lent }: TronAccount): number =>
  Math.floor((staked.BANDWIDTH + staked.ENERGY + sumLent(lent)) / TRX)

export const sumLent = (lent: TronAccount['lent'], resource?: Resource): number =>
  lent
    .filter(one => !resource || one.resource === resource)
    .reduce((sum, { amount }) => sum + amount, 0)

export function getReward({ votes, votingSince }: TronAccount): number {
  const count = votes.reduce((sum, vote) => sum + vote.count, 0)
  return count * REWARD * Math.floor((Date.now() - votingSince) / 1000)
}
