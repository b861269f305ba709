import type { Figure } from '../node/ask-node.ts'

/** As the indexer lists it. What a contract did stands in `inner-txns`, which have no id. */
export type TransactionRecord = {
  id?: string
  sender: string
  fee: Figure
  /** In base64. */
  note?: string
  'confirmed-round'?: number
  /** In seconds. */
  'round-time'?: number
  'payment-transaction'?: {
    receiver: string
    amount: Figure
    'close-remainder-to'?: string
    'close-amount'?: Figure
  }
  'asset-transfer-transaction'?: {
    'asset-id': Figure
    receiver: string
    amount: Figure
    /** Whose units are moved, when it is not the sender who has them. */
    sender?: string
    'close-to'?: string
    'close-amount'?: Figure
  }
  /** Until 2022, every holder of ALGO earned some, which came with the next transaction. */
  'sender-rewards'?: Figure
  'receiver-rewards'?: Figure
  'close-rewards'?: Figure
  'inner-txns'?: TransactionRecord[]
}
