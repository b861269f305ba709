import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readSignature } from '#device/commands/app-replies.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { AleoDeviceError } from './errors.ts'
import { signPlan } from './transaction/sign-plan.ts'

// Unverified: what the device signs exists only inside the SDK service, and how a fee is framed was
// never tried with a device.

const GET_ADDRESS = 0x05
const SIGN = 0x06
const GET_VIEW_KEY = 0x07

const ROOT_INTENT = 0
const FEE_INTENT = 2

export const aleoSigner = createSignerModule(session => {
  const app = createAppClient(session, { cla: 0xe0, errors: { '69f0': AleoDeviceError } })

  const sign = async (kind: number, payload: Uint8Array) => {
    const apdus = splitInChunks(payload).map(({ chunkedData: data }, index) => {
      return { ins: SIGN, p1: kind, p2: Math.min(index, 1), data }
    })
    return bytesToHex(await app.ask(apdus, readSignature, 'SignTransaction'))
  }

  return {
    async getAddress(path: string, { verify = false } = {}) {
      const request = { ins: GET_ADDRESS, p1: Number(verify), data: serializeDerivationPath(path) }
      const address = await app.ask([request], readText, verify ? 'VerifyAddress' : 'None')
      return { address, publicKey: address }
    },

    /** Lets its reader see the private balance, and nothing else. The user is asked on the device. */
    getViewKey: (path: string): Promise<string> =>
      app.ask(
        [{ ins: GET_VIEW_KEY, p1: 1, data: serializeDerivationPath(path) }],
        readText,
        'VerifyAddress',
      ),

    async signTransaction(path: string, plan: string, { viewKey }: { viewKey?: string } = {}) {
      const signer = {
        signRootIntent: (intent: Uint8Array) =>
          sign(ROOT_INTENT, concatBytes(serializeDerivationPath(path), withLength(intent))),
        signFeeIntent: (intent: Uint8Array) => sign(FEE_INTENT, withLength(intent)),
      }
      return JSON.stringify(await signPlan(signer, JSON.parse(plan), viewKey))
    },
  }
})

const withLength = (message: Uint8Array): Uint8Array =>
  concatBytes(Uint8Array.of(message.length >> 8, message.length & 0xff), message)

function readText(reply: ApduParser): string {
  const length = required(reply.extract8BitUInt(), 'Aleo address length is missing')
  return reply.encodeToString(required(reply.extractFieldByLength(length), 'Address is missing'))
}
