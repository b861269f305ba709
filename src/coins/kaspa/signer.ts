import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { serializeDerivationPath, uint32Bytes } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readSignature } from '#device/commands/app-replies.ts'
import { sendAppRequest } from '#device/commands/app-request.ts'
import { required } from '#device/commands/define-command.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { addressOfPublicKey, writeAccountKey } from './address-deriver.ts'
import type { DeviceInput, DeviceOutput, KaspaDeviceTransaction } from './device-transaction.ts'

// Unverified: these codes and layouts were never tried with a device.
const CLASS = 0xe0
const GET_KEY = 0x05
const SIGN = 0x06
const signParts = { start: 0, output: 1, input: 2, signature: 3 }

export const kaspaSigner = createSignerModule(session => {
  const app = createAppClient(session, { cla: CLASS })
  return {
    getAddress: (path: string, { verify = false } = {}) =>
      app.ask(
        [{ ins: GET_KEY, p1: Number(verify), data: serializeDerivationPath(path) }],
        readKey,
        verify ? 'VerifyAddress' : 'None',
      ),

    /** Puts a signature into every input. */
    signTransaction: (transaction: KaspaDeviceTransaction): Promise<null> =>
      app.runTask(
        'sign transaction',
        async device => {
          const parts = [
            { ins: SIGN, p1: signParts.start, data: writeStart(transaction) },
            ...transaction.outputs.map(output => ({
              ins: SIGN,
              p1: signParts.output,
              data: writeOutput(output),
            })),
            ...transaction.inputs.map(input => ({
              ins: SIGN,
              p1: signParts.input,
              data: writeInput(input),
            })),
          ]
          const review = await sendAppRequest(device, CLASS, parts, () => null)
          if ('error' in review) return review
          for (const [index, input] of transaction.inputs.entries()) {
            const request = { ins: SIGN, p1: signParts.signature, data: Uint8Array.of(index) }
            const signature = await sendAppRequest(device, CLASS, [request], readSignature)
            if ('error' in signature) return signature
            input.signature = bytesToHex(signature.data)
          }
          return review
        },
        'SignTransaction',
      ),
  }
})

/** The chain code makes the key of an account one from which all its addresses follow. */
function readKey(reply: ApduParser) {
  const publicKey = required(reply.extractFieldLVEncoded(), 'Cannot extract public key')
  const chainCode = required(reply.extractFieldLVEncoded(), 'Cannot extract chain code')
  return {
    publicKey: writeAccountKey({ publicKey, chainCode }),
    address: addressOfPublicKey(publicKey),
  }
}

function writeStart(transaction: KaspaDeviceTransaction): Uint8Array {
  const { version, inputs, outputs, account, changeAddressType, changeAddressIndex } = transaction
  return concatBytes(
    Uint8Array.of(version, outputs.length, inputs.length, changeAddressType),
    uint32Bytes([changeAddressIndex, account]),
  )
}

const writeOutput = ({ value, scriptPublicKey }: DeviceOutput) =>
  concatBytes(writeAmount(value), hexToBytes(scriptPublicKey))

const writeInput = (input: DeviceInput) =>
  concatBytes(
    writeAmount(input.value),
    hexToBytes(input.prevTxId),
    uint32Bytes([input.outpointIndex]),
    Uint8Array.of(input.addressType),
    uint32Bytes([input.addressIndex]),
  )

/** Eight bytes. */
const writeAmount = (value: number) => uint32Bytes([Math.floor(value / 2 ** 32), value % 2 ** 32])
