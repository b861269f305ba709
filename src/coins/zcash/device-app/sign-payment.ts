import { secp256k1 } from '@noble/curves/secp256k1.js'
import { equalBytes } from '@noble/curves/utils.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { p2pkh } from '@scure/btc-signer'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { ByteWriter } from '#coins/bitcoin/bytes/byte-writer.ts'
import { DEFAULT_SEQUENCE } from '#coins/bitcoin/bytes/transaction-record.ts'
import { ZCASH_V6_VERSION, zcashBranchIdForHeight } from '#coins/bitcoin/bytes/zcash-upgrades.ts'
import { LegacyInstruction } from '#coins/bitcoin/device-app/device-codes.ts'
import { assembleTransaction } from '#coins/bitcoin/device-app/legacy/assemble-transaction.ts'
import { sendBlocks } from '#coins/bitcoin/device-app/legacy/device-requests.ts'
import { choosePaymentForm } from '#coins/bitcoin/device-app/legacy/payment-form.ts'
import type { PreparedInput } from '#coins/bitcoin/device-app/legacy/prepare-input.ts'
import { requestPublicKey } from '#coins/bitcoin/device-app/legacy/public-key.ts'
import { signInputs } from '#coins/bitcoin/device-app/legacy/sign-inputs.ts'
import { getTrustedInput } from '#coins/bitcoin/device-app/legacy/trusted-input.ts'
import type { PaymentArguments, SourceInput } from '#coins/bitcoin/device-app/payment-arguments.ts'
import { countSteps } from '#coins/bitcoin/device-app/signing-steps.ts'
import { InvalidTransactionBytes } from '#coins/bitcoin/errors.ts'
import { isRefusal, TransportStatusError } from '#core/errors/transport-status.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { UnsupportedV6SourceTransaction } from '../errors.ts'
import { getAppConfig } from './app-config.ts'

export type ZcashPaymentArguments = PaymentArguments & {
  /** The transactions that the inputs spend from, in hexadecimal: the app reads them as they are. */
  sources: string[]
}

const SIGHASH_ALL = 0x01

/** Signs a payment between transparent addresses, and gives it in hexadecimal (ZIP 225). */
export async function signPayment(
  transport: DeviceTransport,
  payment: ZcashPaymentArguments,
): Promise<string> {
  const { associatedKeysets, inputs, lockTime = 0, sigHashType = SIGHASH_ALL } = payment
  const additionals = [...(payment.additionals ?? []), 'zcash']
  if (inputs.length !== associatedKeysets.length)
    throw new Error('Inputs and associatedKeysets lengths mismatch')
  // Before the first exchange: the device would sign for a payment to nobody.
  const outputs = readOutputs(payment.outputScriptHex)

  const { hashMode, fields } = choosePaymentForm({ ...payment, additionals })
  const reportStep = countSteps(2 * inputs.length, payment.onDeviceStreaming)
  const prepared: PreparedInput[] = []
  for (const [index, input] of inputs.entries()) {
    reportStep()
    const path = associatedKeysets[index] ?? ''
    prepared.push(await prepareInput(transport, input, payment.sources[index] ?? '', path))
  }
  payment.onDeviceSignatureRequested?.()
  const signed = await signInputs(transport, {
    transaction: { ...fields, inputs: prepared, hashMode, additionals },
    outputs: outputs.bytes,
    changePath: await findChangePath(transport, payment.changePath, outputs.scripts),
    lockTime,
    sigHashType,
    expiryHeight: payment.expiryHeight,
    onApproved: payment.onDeviceSignatureGranted,
    onSigned: reportStep,
  })
  return bytesToHex(assembleTransaction({ ...payment, additionals }, fields, signed))
}

function readOutputs(hex: string): { bytes: Uint8Array; scripts: Uint8Array[] } {
  try {
    const bytes = hexToBytes(hex)
    const reader = new ByteReader(bytes)
    const scripts = reader.readList(() => {
      reader.readSlice(8)
      return reader.readVarSlice()
    })
    if (scripts.length > 0 && reader.available === 0) return { bytes, scripts }
  } catch (cause) {
    throw new InvalidTransactionBytes('The outputs cannot be read', {}, { cause })
  }
  throw new InvalidTransactionBytes('The outputs cannot be read')
}

async function prepareInput(
  transport: DeviceTransport,
  input: SourceInput,
  sourceHex: string,
  path: string,
): Promise<PreparedInput> {
  const [source, outputIndex, redeemScript, sequence = DEFAULT_SEQUENCE] = input
  const output = source.outputs?.[outputIndex]
  if (!output) throw new InvalidTransactionBytes('Invalid output index in previous transaction')
  const value = await requestTrustedInput(transport, input, sourceHex)
  const { publicKey } = await requestPublicKey(transport, path)
  return {
    path,
    value,
    isTrusted: true,
    publicKey: secp256k1.Point.fromHex(publicKey).toBytes(true),
    amount: output.amount,
    script: redeemScript === undefined ? output.script : hexToBytes(redeemScript),
    sequence: new ByteWriter().writeUInt32(sequence).buffer(),
  }
}

/** The first version that names the rules it was signed for. */
const FIRST_RAW_VERSION = 5

async function requestTrustedInput(
  transport: DeviceTransport,
  [source, outputIndex, , , blockHeight]: SourceInput,
  sourceHex: string,
): Promise<Uint8Array> {
  if ((source.version[0] ?? 0) < FIRST_RAW_VERSION) {
    const consensusBranchId = zcashBranchIdForHeight(blockHeight)
    const older = { ...source, consensusBranchId }
    return getTrustedInput(transport, outputIndex, older, ['zcash'])
  }
  const position = new ByteWriter().writeUInt32(outputIndex).buffer().reverse()
  const blocks = [concatBytes(position, hexToBytes(sourceHex))]
  try {
    return await sendBlocks(transport, LegacyInstruction.GET_TRUSTED_INPUT, blocks)
  } catch (error) {
    const isNew = equalBytes(source.version, ZCASH_V6_VERSION)
    if (!isNew || !(error instanceof TransportStatusError) || isRefusal(error)) throw error
    const { version: appVersion } = await getAppConfig(transport)
    const message =
      `The Zcash app version ${appVersion} installed on the device does not support V6 (Ironwood) ` +
      'source transactions, so a UTXO received from one cannot be signed. ' +
      'Support is expected in a future Zcash app update.'
    throw new UnsupportedV6SourceTransaction(message, { appVersion }, { cause: error })
  }
}

/** Only for an output that really pays this key: the device would hide it. */
async function findChangePath(
  transport: DeviceTransport,
  changePath: string | undefined,
  scripts: Uint8Array[],
): Promise<string | undefined> {
  if (!changePath?.trim() || scripts.length < 2) return undefined
  const { publicKey } = await requestPublicKey(transport, changePath)
  const own = p2pkh(secp256k1.Point.fromHex(publicKey).toBytes(true)).script
  return scripts.some(script => equalBytes(script, own)) ? changePath : undefined
}
