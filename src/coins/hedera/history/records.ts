import type { WholeNumber } from '../node/mirror-node.ts'

export type Move = { account: string; amount: WholeNumber | bigint }

export type TransactionRecord = {
  consensus_timestamp: string
  charged_tx_fee: WholeNumber
  /** What it was about, such as the account that it changed. */
  entity_id?: string | null
  memo_base64?: string | null
  name: string
  /** The account of the node that took it, which gets a part of the fee. */
  node?: string | null
  result: string
  transaction_hash: string
  /** Begins with the account that pays. */
  transaction_id: string
  /** What it changed in each account, fees and rewards included. */
  transfers: Move[]
  token_transfers?: (Move & { token_id: string })[]
  staking_reward_transfers?: Move[]
}
