import type { Transaction, TxOutput } from 'bitcoinjs-lib'

export type Spending = {
  transaction: Transaction
  /** Of the input. */
  index: number
  /** What all the inputs spend, in their order. */
  spent: TxOutput[]
}

/** Of a chain whose transactions are written in another way than Bitcoin's. */
export type TransactionFormat = {
  create(): Transaction
  read(bytes: Uint8Array): Transaction
  /** What the signature of an input stands for. */
  hashForSignature(spending: Spending, hashType: number): Uint8Array
  /** What nodes ask for at least, where it does not follow from the size. */
  leastFee?(transaction: Transaction): number
  /** What an output must be worth, where it does not follow from the size either. */
  leastOutput?: bigint
  /** Why no block at this height could hold it. */
  findFault?(transaction: Transaction, height: number): string | undefined
}
