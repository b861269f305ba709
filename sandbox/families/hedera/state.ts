import type { Move } from './read-transaction.ts'

export type Holder = {
  id: string
  /** In hexadecimal. */
  key?: string
  evmAddress: string
  coins: bigint
  /** By the token's number, with the time since when it is accepted. */
  tokens: Map<string, { balance: bigint; since: string; isFrozen?: boolean }>
  /** How many tokens it takes unasked; -1 for all. */
  freeTokens: number
  stakedNodeId: number | null
  stakedAccountId: string | null
  reward: bigint
  mustSign: boolean
  isDeleted: boolean
  created: string
}

export type TokenRules = {
  symbol: string
  decimals: number
  treasury: string
  /** In coins. */
  fee?: { amount: bigint; collector: string }
}

export type Log = { contract: string; from: string; to: string; amount: bigint }

export type Entry = {
  timestamp: string
  hash: string
  id: string
  name: string
  memo: string
  fee: bigint
  result: string
  entity: string | null
  coins: Move[]
  tokens: { token: string; moves: Move[] }[]
  rewards: Move[]
  logs: Log[]
}

export const toEvmAddress = (id: string): string =>
  `0x${BigInt(id.split('.')[2] ?? 0)
    .toString(16)
    .padStart(40, '0')}`

/** All that the network keeps. */
export class State {
  accounts = new Map<string, Holder>()
  /** What contracts know: balances by address. */
  contracts = new Map<string, Map<string, bigint>>()

  find(address: string): Holder | undefined {
    const wanted = address.toLowerCase()
    return (
      this.accounts.get(address) ??
      [...this.accounts.values()].find(
        ({ id, evmAddress }) => evmAddress === wanted || toEvmAddress(id) === wanted,
      )
    )
  }

  open(id: string, created: string, changes: Partial<Holder> = {}): Holder {
    const holder: Holder = {
      id,
      evmAddress: toEvmAddress(id),
      coins: 0n,
      tokens: new Map(),
      freeTokens: 0,
      stakedNodeId: null,
      stakedAccountId: null,
      reward: 0n,
      mustSign: false,
      isDeleted: false,
      created,
      ...changes,
    }
    this.accounts.set(id, holder)
    return holder
  }

  copy(): State {
    const copy = new State()
    copy.accounts = structuredClone(this.accounts)
    copy.contracts = structuredClone(this.contracts)
    return copy
  }
}
