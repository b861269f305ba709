import type { BigNumber } from '#core/amounts/big-number.ts'
import type { AddressBranch } from './address-deriver.ts'

export type DeviceInput = {
  /** Sompi. */
  value: number
  prevTxId: string
  outpointIndex: number
  /** Which key of the account signs. */
  addressType: AddressBranch
  addressIndex: number
  address: string
  /** In hexadecimal, once the device has signed. */
  signature?: string
}
export type DeviceOutput = { value: number; scriptPublicKey: string }

export type SignableTransaction = {
  version: 0
  inputs: DeviceInput[]
  outputs: DeviceOutput[]
}

/** What the device app signs. */
export type KaspaDeviceTransaction = SignableTransaction & {
  changeAddressType: AddressBranch
  changeAddressIndex: number
  /** With the mark of a hardened level. */
  account: number
  fee: number
}

/** How nodes take a transaction. */
export type SubmissionForm = {
  transaction: {
    version: number
    inputs: {
      previousOutpoint: { transactionId: string; index: number }
      signatureScript: string
      sequence: number
      sigOpCount: number
    }[]
    outputs: { amount: number; scriptPublicKey: { version: number; scriptPublicKey: string } }[]
    lockTime: number
    subnetworkId: string
  }
  allowOrphan: boolean
}

const NATIVE_SUBNETWORK = '00'.repeat(20)
const PUSH_65_BYTES = '41'
const SIGHASH_ALL = '01'

export function toSubmissionForm({
  version,
  inputs,
  outputs,
}: SignableTransaction): SubmissionForm {
  return {
    transaction: {
      version,
      inputs: inputs.map(({ prevTxId, outpointIndex, signature }) => {
        if (!signature) throw new Error('kaspa: an input is not signed')
        return {
          previousOutpoint: { transactionId: prevTxId, index: outpointIndex },
          signatureScript: PUSH_65_BYTES + signature + SIGHASH_ALL,
          sequence: 0,
          sigOpCount: 1,
        }
      }),
      outputs: outputs.map(({ value, scriptPublicKey }) => ({
        amount: value,
        scriptPublicKey: { version: 0, scriptPublicKey },
      })),
      lockTime: 0,
      subnetworkId: NATIVE_SUBNETWORK,
    },
    allowOrphan: false,
  }
}

/** The device and the node take plain numbers, which are exact up to 90 million coins. */
export function toPlainNumber(amount: BigNumber): number {
  const number = amount.toNumber()
  if (!Number.isSafeInteger(number)) throw new Error(`kaspa: ${amount.toFixed()} is no amount`)
  return number
}
