import type { TransactionRecord } from '../bytes/transaction-record.ts'

export type PaymentArguments = SigningCallbacks & {
  inputs: SourceInput[]
  /** The path of the key that signs each input, such as `84'/0'/0'/0/3`. */
  associatedKeysets: string[]
  /** The serialised outputs with their count, in hexadecimal. */
  outputScriptHex: string
  /** Where the change goes. The device then does not show that output as a payment. */
  changePath?: string
  /** The latest block, for chains whose signatures hold for one set of rules. */
  blockHeight?: number
  lockTime?: number
  sigHashType?: number
  segwit?: boolean
  /** 4 bytes, on chains whose transactions have one. */
  expiryHeight?: Uint8Array
  /** The currency's id, then what else selects a variant of the protocol, such as `bech32`. */
  additionals?: string[]
}

/** An input by the transaction that it spends from. */
export type SourceInput = [
  source: TransactionRecord,
  outputIndex: number,
  redeemScriptHex?: string,
  sequence?: number,
  blockHeight?: number,
]

export type SigningCallbacks = {
  onDeviceStreaming?: (progress: SigningProgress) => void
  /** The device shows the transaction and waits for its user. */
  onDeviceSignatureRequested?: () => void
  onDeviceSignatureGranted?: () => void
}

export type SigningProgress = {
  /** From 0 to 1. */
  progress: number
  /** Of the step, counted from 0. */
  index: number
  total: number
}
