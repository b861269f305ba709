import { z } from 'zod'
import { listOf } from '#core/network/answer-fields.ts'
import { type WholeNumber, wholeNumber } from '../node/mirror-node.ts'

export type Move = { account: string; amount: WholeNumber | bigint }

const move = z.object({ account: z.string(), amount: wholeNumber })

export const transactionRecord = z.object({
  consensus_timestamp: z.string(),
  charged_tx_fee: wholeNumber,
  /** What it was about, such as the account that it changed. */
  entity_id: z.string().nullish(),
  memo_base64: z.string().nullish(),
  name: z.string(),
  /** The account of the node that took it, which gets a part of the fee. */
  node: z.string().nullish(),
  result: z.string(),
  transaction_hash: z.string(),
  /** Begins with the account that pays. */
  transaction_id: z.string(),
  /** What it changed in each account, fees and rewards included. */
  transfers: z.array(move),
  token_transfers: listOf(move.extend({ token_id: z.string() })),
  staking_reward_transfers: listOf(move),
})
export type TransactionRecord = z.infer<typeof transactionRecord>
