import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { ByteWriter } from '../../bytes/byte-writer.ts'
import { DEFAULT_SEQUENCE } from '../../bytes/transaction-record.ts'
import type { P2shArguments } from '../bitcoin-device-app.ts'
import { LegacyHashMode } from '../device-codes.ts'
import type { SourceInput } from '../payment-arguments.ts'
import { SIGHASH_ALL } from './create-payment-transaction.ts'
import type { NewInput } from './input-stream.ts'
import { signInputs } from './sign-inputs.ts'
import { getTrustedInput, getTrustedInputBIP143 } from './trusted-input.ts'

/**
 * Signs inputs that more than one key may have to unlock, for somebody else to put together. Gives
 * the signatures in hexadecimal, those of segwit with their hash type.
 */
export async function signP2SHTransaction(
  transport: DeviceTransport,
  request: P2shArguments,
): Promise<string[]> {
  const { segwit = false, transactionVersion = 1, lockTime = 0 } = request
  const { sigHashType = SIGHASH_ALL } = request
  const inputs: NewInput[] = []
  for (const [index, input] of request.inputs.entries()) {
    const path = request.associatedKeysets[index]
    if (path === undefined) throw new Error(`No key for input ${index}`)
    inputs.push({ path, ...(await prepareInput(transport, input, segwit)) })
  }
  const version = new ByteWriter().writeUInt32(transactionVersion).buffer()
  const hashMode = segwit ? LegacyHashMode.BIP143 : LegacyHashMode.PLAIN
  const signed = await signInputs(transport, {
    transaction: { version, inputs, hashMode, additionals: [] },
    outputs: hexToBytes(request.outputScriptHex),
    lockTime,
    sigHashType,
  })
  return signed.map(({ signature }) => bytesToHex(segwit ? signature : signature.slice(0, -1)))
}

async function prepareInput(
  transport: DeviceTransport,
  [source, outputIndex, redeemScriptHex, sequence = DEFAULT_SEQUENCE]: SourceInput,
  segwit: boolean,
): Promise<Omit<NewInput, 'path'>> {
  const value = segwit
    ? getTrustedInputBIP143(outputIndex, source)
    : (await getTrustedInput(transport, outputIndex, source)).slice(4, 40)
  const script =
    redeemScriptHex === undefined
      ? source.outputs?.[outputIndex]?.script
      : hexToBytes(redeemScriptHex)
  return {
    value,
    isTrusted: false,
    script: script ?? new Uint8Array(),
    sequence: new ByteWriter().writeUInt32(sequence).buffer(),
  }
}
