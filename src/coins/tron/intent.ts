import type { Intent } from '#core/model/coin-api.ts'

export type TronVote = { address: string; voteCount: number; name?: string | null }

/** What only Tron's transactions say. */
export type TronIntentData = {
  type: string
  /** "BANDWIDTH" or "ENERGY": what a stake brings. */
  resource?: string | null
  votes?: TronVote[]
  /** What the account's own transactions take that no block has yet. */
  waitingBytes?: number
}

export type TronIntent = Intent<TronIntentData> & {
  /** Seconds that people have to sign. */
  expiration?: number
}

export const ONE_TRX_IN_SUN = 1_000_000n

/** Contracts take none. */
export const getMemo = ({ memo }: TronIntent): string =>
  (memo?.type === 'string' && memo.value) || ''

export const isContractToken = ({ asset }: TronIntent): boolean =>
  asset.type === 'trc20' && !!asset.assetReference
