import { z } from 'zod'
import { numericText, safeInteger } from '../node/node-shapes.ts'
import type { HistoryTransaction, TokenMovement } from './history-transaction.ts'

// What the maker's explorer tells of a transaction.

const amount = z.union([numericText, z.int().transform(BigInt)])
const transfer = z.object({ contract: z.string(), from: z.string(), to: z.string() })
const unlikeTransfer = transfer.extend({
  token_id: z.coerce.string(),
  count: amount.nullish(),
})

const date = z.string().pipe(z.coerce.date())
/** Collectibles are only listed beside: an odd one must not hide its transaction. */
const unlikeTransfers = z.array(unlikeTransfer).nullish().catch(null)

export const talisoRecord = z.object({
  hash: z.string(),
  /** None while it waits for one. */
  block: z.object({ height: z.int(), hash: z.string().nullish(), time: date }).nullish(),
  nonce_value: safeInteger,
  gas_price: amount.nullish(),
  gas_used: amount.nullish(),
  value: amount,
  status: z.number().nullish(),
  from: z.string(),
  to: z.string().nullish(),
  input: z.string().nullish(),
  transfer_events: z.array(transfer.extend({ count: amount })).nullish(),
  erc721_transfer_events: unlikeTransfers,
  erc1155_transfer_events: unlikeTransfers,
  actions: z
    .array(
      z.object({
        from: z.string(),
        /** None where a contract was created. */
        to: z
          .string()
          .nullish()
          .transform(to => to ?? ''),
        value: amount,
        error: z.unknown().nullish(),
      }),
    )
    .nullish(),
})

export const talisoPageSchema = z.object({
  data: z.array(z.unknown()),
  token: z.string().nullish(),
})
export type TalisoRecord = z.infer<typeof talisoRecord>

export function toHistoryTransaction(
  record: TalisoRecord & { block: NonNullable<TalisoRecord['block']> },
  standards: readonly TokenMovement['standard'][],
): HistoryTransaction {
  const { hash, block, from, to, value, input, status, nonce_value: nonce } = record
  const tokens: TokenMovement[] = [
    ...(record.transfer_events ?? []).map(({ count, ...event }) => ({
      ...event,
      amount: count,
      standard: 'erc20' as const,
    })),
    ...listUnlike(record.erc721_transfer_events, 'erc721'),
    ...listUnlike(record.erc1155_transfer_events, 'erc1155'),
  ]
  return {
    hash,
    block: { height: block.height, hash: block.hash ?? '', time: block.time },
    call: {
      from,
      to,
      value,
      nonce,
      input,
      fees: (record.gas_used ?? 0n) * (record.gas_price ?? 0n),
      hasFailed: status === 0,
    },
    tokens: tokens.filter(({ standard }) => standards.includes(standard)),
    innerPayments: (record.actions ?? []).filter(({ error }) => !error),
  }
}

function listUnlike(
  events: z.infer<typeof unlikeTransfer>[] | null | undefined,
  standard: 'erc721' | 'erc1155',
): TokenMovement[] {
  return (events ?? []).map(({ contract, from, to, token_id: tokenId, count }) => ({
    contract,
    from,
    to,
    tokenId,
    amount: count ?? 1n,
    standard,
  }))
}
