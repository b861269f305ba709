import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { getAppAndVersion } from '#device/device-access/os-requests.ts'
import { LegacyHashMode } from '../device-codes.ts'
import type { PaymentArguments } from '../payment-arguments.ts'
import { countSteps } from '../signing-steps.ts'
import { assembleTransaction } from './assemble-transaction.ts'
import { choosePaymentForm } from './payment-form.ts'
import { type PreparedInput, prepareInput } from './prepare-input.ts'
import { supportsSegwitTrustedInput } from './segwit-trusted-input.ts'
import { signInputs } from './sign-inputs.ts'

export const SIGHASH_ALL = 0x01

/** Gives the signed transaction in hexadecimal. */
export async function createPaymentTransaction(
  transport: DeviceTransport,
  payment: PaymentArguments,
): Promise<string> {
  const { additionals = [], lockTime = 0, sigHashType = SIGHASH_ALL } = payment
  const { hashMode, fields } = choosePaymentForm(payment)
  const reportStep = countSteps(2 * payment.inputs.length, payment.onDeviceStreaming)

  const isTrusted = await takesTrustedInputs(transport, hashMode)
  const inputs: PreparedInput[] = []
  for (const [index, input] of payment.inputs.entries()) {
    reportStep()
    const path = payment.associatedKeysets[index]
    if (path === undefined) throw new Error(`No key for input ${index}`)
    inputs.push(await prepareInput(transport, input, { path, isTrusted, payment }))
  }

  payment.onDeviceSignatureRequested?.()
  const signed = await signInputs(transport, {
    transaction: { ...fields, inputs, hashMode, additionals },
    outputs: hexToBytes(payment.outputScriptHex),
    changePath: payment.changePath,
    lockTime,
    sigHashType,
    expiryHeight: payment.expiryHeight,
    onApproved: payment.onDeviceSignatureGranted,
    onSigned: reportStep,
  })
  return bytesToHex(assembleTransaction(payment, fields, signed))
}

/** The others have the amounts in their signatures, so older apps believe the wallet. */
async function takesTrustedInputs(transport: DeviceTransport, hashMode: number): Promise<boolean> {
  const needsThem = hashMode === LegacyHashMode.PLAIN || hashMode === LegacyHashMode.ZCASH
  return needsThem || supportsSegwitTrustedInput(await getAppAndVersion(transport))
}
