import { concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { p2wpkh } from '@scure/btc-signer'
import { ByteWriter } from '../../bytes/byte-writer.ts'
import { serializeTransactionForDevice } from '../../bytes/serialize-transaction.ts'
import type { PaymentArguments } from '../payment-arguments.ts'
import type { PaymentForm } from './payment-form.ts'
import type { PreparedInput } from './prepare-input.ts'

export type SignedInput = PreparedInput & {
  /** With its hash type. */
  signature: Uint8Array
}

/** The bytes that go to the network. */
export function assembleTransaction(
  payment: PaymentArguments,
  fields: PaymentForm['fields'],
  signed: SignedInput[],
): Uint8Array {
  const { additionals = [], lockTime = 0, segwit } = payment
  const { nExpiryHeight = NONE, extraData = NONE } = fields
  const locktime = new ByteWriter().writeUInt32(lockTime).buffer()
  const witness = segwit ? concatBytes(...signed.map(writeWitness)) : undefined
  const inputs = signed.map(input => ({
    prevout: input.isTrusted ? input.value.slice(4, 40) : input.value.slice(0, 36),
    script: segwit ? writeRedeemScript(input) : writeSignatureScript(input),
    sequence: input.sequence,
  }))
  // Leaves out the scripts where the chain has them elsewhere or needs none.
  const start = serializeTransactionForDevice(
    { ...fields, locktime, inputs, witness },
    false,
    undefined,
    additionals,
  )
  const end = additionals.includes('zcash')
    ? extraData
    : concatBytes(witness ?? NONE, locktime, nExpiryHeight, extraData)
  const decredWitness = additionals.includes('decred') ? writeDecredWitness(signed) : NONE
  return concatBytes(start, hexToBytes(payment.outputScriptHex), end, decredWitness)
}

const NONE = new Uint8Array()

function writeWitness({ signature, publicKey }: SignedInput): Uint8Array {
  return new ByteWriter().writeVarInt(2).writeVarSlice(signature).writeVarSlice(publicKey).buffer()
}

function writeSignatureScript({ signature, publicKey }: SignedInput): Uint8Array {
  return new ByteWriter().writeVarSlice(signature).writeVarSlice(publicKey).buffer()
}

/** Pushes the script of which the output only has the hash. */
function writeRedeemScript({ publicKey }: SignedInput): Uint8Array {
  return new ByteWriter().writeVarSlice(p2wpkh(publicKey).script).buffer()
}

/** Miners fill in where the spent output stands in the chain. */
function writeDecredWitness(signed: SignedInput[]): Uint8Array {
  const writer = new ByteWriter().writeVarInt(signed.length)
  for (const input of signed) {
    writer.writeSlice(input.amount).writeUInt32(0).writeUInt32(0xffffffff)
    writer.writeVarSlice(writeSignatureScript(input))
  }
  return writer.buffer()
}
