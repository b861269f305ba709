import { secp256k1 } from '@noble/curves/secp256k1.js'
import { p2pkh } from '@scure/btc-signer'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { ByteWriter } from '../../bytes/byte-writer.ts'
import { DEFAULT_SEQUENCE } from '../../bytes/transaction-record.ts'
import { zcashBranchIdForHeight } from '../../bytes/zcash-upgrades.ts'
import { InvalidTransactionBytes } from '../../errors.ts'
import type { PaymentArguments, SourceInput } from '../payment-arguments.ts'
import type { NewInput } from './input-stream.ts'
import { requestPublicKey } from './public-key.ts'
import { getTrustedInput, getTrustedInputBIP143 } from './trusted-input.ts'

export type PreparedInput = NewInput & {
  /** Of the output that it spends, 8 bytes. */
  amount: Uint8Array
  /** Compressed. */
  publicKey: Uint8Array
}

/** Asks the device for its key and, if it gives one, for a trusted input. */
export async function prepareInput(
  transport: DeviceTransport,
  [source, outputIndex, , sequence = DEFAULT_SEQUENCE, blockHeight]: SourceInput,
  { path, isTrusted, payment }: { path: string; isTrusted: boolean; payment: PaymentArguments },
): Promise<PreparedInput> {
  const { additionals, segwit } = payment
  const output = source.outputs?.[outputIndex]
  if (!output) throw new InvalidTransactionBytes('Invalid output index in previous transaction')
  // Older Zcash transactions do not hold the rules that they were signed for.
  const consensusBranchId = source.consensusBranchId ?? zcashBranchIdForHeight(blockHeight)
  const value = isTrusted
    ? await getTrustedInput(transport, outputIndex, { ...source, consensusBranchId }, additionals)
    : getTrustedInputBIP143(outputIndex, source, additionals)
  const { publicKey: publicKeyHex } = await requestPublicKey(transport, path)
  const publicKey = secp256k1.Point.fromHex(publicKeyHex).toBytes(true)
  return {
    path,
    isTrusted,
    value,
    publicKey,
    amount: output.amount,
    // Segwit signs the older script of the same key.
    script: segwit ? p2pkh(publicKey).script : output.script,
    sequence: new ByteWriter().writeUInt32(sequence).buffer(),
  }
}
