import { z } from 'zod'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { isKnownTo } from '#core/network/network-errors.ts'
import { askApi } from './ask-api.ts'

const movement = z.object({
  /** "egld" is what contracts pay; "esdt" are tokens that can be divided. */
  type: z.string().nullish(),
  identifier: z.string().nullish(),
  sender: z.string().nullish(),
  receiver: z.string().nullish(),
  value: exactNumber.nullish(),
})

const event = z.object({ identifier: z.string(), topics: z.array(z.string().nullable()).nullish() })

export const transactionRecord = z.object({
  txHash: z.string(),
  nonce: exactNumber,
  round: z.number(),
  /** In seconds. */
  timestamp: z.number(),
  sender: z.string(),
  receiver: z.string(),
  /** Who pays the fee, when it is not the sender. */
  relayer: z.string().nullish(),
  value: exactNumber,
  fee: exactNumber.nullish(),
  /** "success", "pending", "fail" or "invalid". */
  status: z.string(),
  /** In base64. */
  data: z.string().nullish(),
  action: z.object({ category: z.string().nullish(), name: z.string().nullish() }).nullish(),
  operations: z.array(movement).nullish(),
  logs: z.object({ events: z.array(event).nullish() }).nullish(),
})

export type TransactionRecord = z.infer<typeof transactionRecord>

export const PAGE_SIZE = 50

/** Newest first. */
export const fetchTransactions = (
  context: CoinApiContext,
  address: string,
  { from, before }: { from: number; before?: number | undefined },
): Promise<unknown[]> =>
  askApi(context, z.array(z.unknown()), `/accounts/${address}/transactions`, {
    from,
    size: PAGE_SIZE,
    before,
    withOperations: true,
    withLogs: true,
  })

/** Also one that waits for its block. */
export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  return isKnownTo(askApi(context, z.unknown(), `/transactions/${hash}`), hash)
}
