import type { BigNumber } from '#core/amounts/big-number.ts'
import type { AddressRecord } from '../engine/xpub-engine.ts'
import type { ExcludedUtxo } from '../transaction.ts'
import type { PickingStrategy } from './picking/picking-strategy.ts'

export type PaymentRequest = {
  destAddress: string
  /** In satoshis. */
  amount: BigNumber
  /** Pays all that the account can, in place of the amount. */
  useAllAmount?: boolean
  opReturnData?: Uint8Array
  /** In satoshis per virtual byte. */
  feePerByte: BigNumber
  utxoPickingStrategy: PickingStrategy
  excludedUTXOs: ExcludedUtxo[]
}

export type BuildRequest = PaymentRequest & {
  changeAddress: AddressRecord
  /** Of every input; a replacement keeps those of the transaction that it replaces. */
  sequence: number
  /** The pending transaction to take the place of, and by which share its fee rate has to rise. */
  replaced?: { id: string; bumpRatio: number }
}

/** A transaction that only lacks its signatures. */
export type BuiltTransaction = {
  inputs: BuiltInput[]
  /** Where the address of each input stands in the account. */
  associatedDerivations: [branch: number, index: number][]
  /** The change comes last, where there is some. */
  outputs: BuiltOutput[]
  fee: BigNumber
  changeAddress: AddressRecord
}

export type BuiltInput = {
  /** The transaction that it spends from. Devices do not believe an amount without it. */
  txHex: string
  value: BigNumber
  address: string
  output_hash: string
  output_index: number
  sequence: number
  /** Null while no block holds the output, and in every replacement. */
  block_height: number | null
}

export type BuiltOutput = {
  script: Uint8Array
  value: BigNumber
  /** Null for data in place of a payment. */
  address: string | null
  isChange: boolean
}
