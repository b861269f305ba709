import { z } from 'zod'
import { exactNumber } from '#core/network/answer-fields.ts'

export const indexerTransaction = z.object({
  tx_id: z.string(),
  tx_type: z.string(),
  tx_status: z.string(),
  sender_address: z.string(),
  /** Somebody else may pay the fee. */
  sponsored: z.boolean().nullish(),
  sponsor_address: z.string().nullish(),
  nonce: z.number(),
  fee_rate: exactNumber,
  block_height: z.number(),
  block_hash: z.string(),
  /** In seconds. */
  burn_block_time: z.number(),
  token_transfer: z
    .object({ recipient_address: z.string(), amount: exactNumber, memo: z.string().nullish() })
    .nullish(),
  contract_call: z
    .object({
      contract_id: z.string(),
      function_name: z.string(),
      function_args: z.array(z.object({ hex: z.string() })).nullish(),
    })
    .nullish(),
  post_conditions: z
    .array(
      z.object({
        type: z.string(),
        asset: z.object({ asset_name: z.string() }).partial().nullish(),
      }),
    )
    .nullish(),
})

/** A transaction, and what it moved of one address' coins. `stx_sent` holds the fee, too. */
export const indexerEntry = z.object({
  tx: indexerTransaction,
  stx_sent: exactNumber,
  stx_received: exactNumber,
})

export type IndexerEntry = z.infer<typeof indexerEntry>
export type IndexerTransaction = z.infer<typeof indexerTransaction>
