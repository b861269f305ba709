import { z } from 'zod'
import { exactNumber } from '#core/network/answer-fields.ts'

const text = z.string().nullish()
const amount = exactNumber.nullish()

/** What a contract did stands in `inner-txns`, which have no id. */
export const transactionRecord = z.object({
  id: text,
  sender: z.string(),
  fee: exactNumber,
  /** In base64. */
  note: text,
  'payment-transaction': z
    .object({
      receiver: z.string(),
      amount: exactNumber,
      'close-remainder-to': text,
      'close-amount': amount,
    })
    .nullish(),
  'asset-transfer-transaction': z
    .object({
      'asset-id': exactNumber,
      receiver: z.string(),
      amount: exactNumber,
      /** Whose units are moved, when it is not the sender who has them. */
      sender: text,
      'close-to': text,
      'close-amount': amount,
    })
    .nullish(),
  /** Until 2022, every holder of ALGO earned some, which came with the next transaction. */
  'sender-rewards': amount,
  'receiver-rewards': amount,
  'close-rewards': amount,
  get 'inner-txns'() {
    return z.array(transactionRecord).nullish()
  },
})
export type TransactionRecord = z.infer<typeof transactionRecord>

/** As the indexer lists it for an address. */
export const listedTransaction = transactionRecord.extend({
  id: z.string().min(1),
  'confirmed-round': z.number(),
  /** In seconds. */
  'round-time': z.number(),
})
export type ListedTransaction = z.infer<typeof listedTransaction>
