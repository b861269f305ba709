import type { Operation } from './operation.ts'

export type SignedOperation = {
  /** How the transaction will look in the account once it is broadcast. */
  operation: Operation
  /** What is broadcast; most families put the whole signed transaction here. */
  signature: string
  rawData?: Record<string, unknown>
}

/** `progress` goes from 0 to 1. */
type Progress = { progress: number; index: number; total: number }
export type ReportProgress = (progress: Progress) => void

export type SignOperationEvent =
  | ({ type: 'device-streaming' } & Progress)
  | { type: 'device-signature-requested' }
  | { type: 'device-signature-granted' }
  | { type: 'signed'; signedOperation: SignedOperation }
  | { type: 'transaction-checks-opt-in-triggered' }
  | { type: 'transaction-checks-opt-in' }
  | { type: 'transaction-checks-opt-out' }

export type BroadcastConfig = {
  /** Send it past the public queue, so that nobody can trade on it. */
  mevProtected: boolean
  /** The fees were paid by someone else. */
  sponsored?: boolean
  source?: BroadcastSource
}

export type BroadcastSource = {
  type: 'coin-module' | 'kova-app' | 'dApp' | 'swap'
  name: string
  /** What was switched on where it was sent from. */
  flags?: Record<string, boolean>
}
