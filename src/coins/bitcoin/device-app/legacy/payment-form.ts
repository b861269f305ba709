import type { TransactionRecord } from '../../bytes/transaction-record.ts'
import { zcashBranchIdForHeight } from '../../bytes/zcash-upgrades.ts'
import { LegacyHashMode } from '../device-codes.ts'
import type { PaymentArguments } from '../payment-arguments.ts'

/** What a new transaction has besides its inputs, outputs and witnesses, and how it is hashed. */
export type PaymentForm = {
  hashMode: number
  fields: Omit<TransactionRecord, 'inputs' | 'outputs' | 'witness'>
}

const VERSION_1 = Uint8Array.of(1, 0, 0, 0)

/** Set in the hash type of forks that keep their payments off the chain that they left. */
const SIGHASH_FORKID = 0x40

export function choosePaymentForm(payment: PaymentArguments): PaymentForm {
  const { additionals = [], blockHeight, expiryHeight, sigHashType = 0, segwit } = payment
  if (additionals.includes('zcash')) return createZcashForm(blockHeight, expiryHeight)
  if (additionals.includes('decred')) {
    const fields = { version: VERSION_1, nExpiryHeight: expiryHeight }
    return { hashMode: LegacyHashMode.PLAIN, fields }
  }
  if (expiryHeight) return createSaplingForm(expiryHeight)
  const fields = { version: VERSION_1 }
  if (sigHashType & SIGHASH_FORKID) return { hashMode: LegacyHashMode.BIP143_CASH, fields }
  return { hashMode: segwit ? LegacyHashMode.BIP143 : LegacyHashMode.PLAIN, fields }
}

/** Version 5 (ZIP 225). */
function createZcashForm(blockHeight?: number, expiryHeight?: Uint8Array): PaymentForm {
  return {
    hashMode: LegacyHashMode.ZCASH,
    fields: {
      version: Uint8Array.of(5, 0, 0, 0x80),
      nVersionGroupId: Uint8Array.of(0x0a, 0x27, 0xa7, 0x26),
      consensusBranchId: zcashBranchIdForHeight(blockHeight),
      nExpiryHeight: expiryHeight,
      // No spends and no outputs of Sapling, no actions of Orchard.
      extraData: new Uint8Array(3),
    },
  }
}

/** Version 4, which the followers of Zcash kept. */
function createSaplingForm(expiryHeight: Uint8Array): PaymentForm {
  return {
    hashMode: LegacyHashMode.OVERWINTER,
    fields: {
      version: Uint8Array.of(4, 0, 0, 0x80),
      nVersionGroupId: Uint8Array.of(0x85, 0x20, 0x2f, 0x89),
      nExpiryHeight: expiryHeight,
      // A shielded balance of 0, then no spends, no outputs and no payments of the oldest kind.
      extraData: new Uint8Array(11),
    },
  }
}
