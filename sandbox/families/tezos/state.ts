/** Amounts are in the smallest unit. */
export type Account = {
  /** What can be sent. */
  free: bigint
  counter: number
  /** Once the account has told it. */
  publicKey?: string
  baker?: string
  staked: bigint
  requests: UnstakeRequest[]
}
export type UnstakeRequest = { id: number; baker: string; amount: bigint; time: number }

export type Baker = {
  address: string
  name?: string
  /** How much others may stake for each coin of his own; nobody at 0. */
  limit: number
  /** His part of their rewards. */
  fee: number
  own: bigint
}

export type Token = {
  address: string
  alias: string
  standard: 'fa2' | 'fa1.2'
  tokenId: string
  metadata: { name: string; symbol: string; decimals: string }
  holdings: Map<string, bigint>
}

export type State = {
  accounts: Map<string, Account>
  tokens: Token[]
  /** New accounts begin at the number that the chain has reached. */
  counter: number
  nextId: number
}

const DAY = 24 * 3_600_000
export const UNSTAKE_TIME = 4 * DAY

export const isReady = ({ time }: UnstakeRequest): boolean => Date.now() >= time + UNSTAKE_TIME

export const sumRequests = ({ requests }: Account): bigint =>
  requests.reduce((sum, { amount }) => sum + amount, 0n)
