import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import type { SignedData } from '#core/crypto-assets/crypto-assets-service.ts'
import { isSigned, signData } from '../../services/signed-data.ts'

/**
 * What the services tell the device of tokens, accounts and programs. A real device has a form of
 * its own for these; here it is JSON, which only service and device app read.
 */

export type TokenInfo = { mint: string; ticker: string; decimals: number }

// These hold for one challenge.
export type OwnerInfo = { tokenAccount: string; mint: string; owner: string; challenge: string }
export type NameInfo = { address: string; name: string; challenge: string }
export type LookupInfo = { table: string; entry: number; address: string; challenge: string }

export type InstructionInfo = {
  programId: string
  discriminator: string
  /** What it does, in a word or two. */
  title: string
  fields: InstructionField[]
}

export type InstructionField = { label: string } & (
  | { type: 'account'; account: number }
  /** Eight bytes of the data: coins, or a token whose address is one of the accounts. */
  | { type: 'amount'; offset: number; mint?: number }
)

export const encodeRecord = (record: object): Uint8Array => utf8ToBytes(JSON.stringify(record))

const SHORTEST_SIGNATURE = 70

/** Some commands of the app take signatures in this form, and none that came out short. */
export function signInDer(record: object): SignedData {
  for (let salt = 0; ; salt++) {
    const { data, signatures } = signData(encodeRecord({ ...record, salt }))
    const compact = secp256k1.Signature.fromBytes(hexToBytes(signatures.prod ?? ''), 'compact')
    const signature = compact.toBytes('der')
    if (signature.length < SHORTEST_SIGNATURE) continue
    const text = bytesToHex(signature)
    return { data, signatures: { prod: text, test: text } }
  }
}

const COMPACT = 64

export function isSignedInAnyForm(data: Uint8Array, signature: Uint8Array): boolean {
  if (signature.length === COMPACT) return isSigned(data, signature)
  try {
    return isSigned(data, secp256k1.Signature.fromBytes(signature, 'der').toBytes('compact'))
  } catch {
    return false
  }
}
