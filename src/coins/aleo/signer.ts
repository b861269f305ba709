import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import type { ReportProgress } from '#core/model/sign-events.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readSignature, readVersion } from '#device/commands/app-replies.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import type { UserInteractionRequired } from '#device/device-actions/device-action.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { AleoDeviceError } from './errors.ts'
import { addCallKeys, signPlan } from './transaction/sign-plan.ts'

// Unverified: what the device signs exists only inside the SDK service, and how a fee is framed was
// never tried with a device.

const GET_VERSION = 0x03
const GET_ADDRESS = 0x05
const SIGN = 0x06
const GET_VIEW_KEY = 0x07
const GET_TRANSITION_KEY = 0x08

const ROOT_INTENT = 0
const NESTED_CALL = 1
const FEE_INTENT = 2

/** The chain allows no more calls in one transaction. */
const MOST_NESTED_CALLS = 31

export const aleoSigner = createSignerModule(session => {
  const app = createAppClient(session, { cla: 0xe0, errors: { '69f0': AleoDeviceError } })

  const sign = async (
    kind: number,
    payload: Uint8Array,
    interaction: UserInteractionRequired = 'SignTransaction',
  ) => {
    const apdus = splitInChunks(payload).map(({ chunkedData: data }, index) => {
      return { ins: SIGN, p1: kind, p2: Math.min(index, 1), data }
    })
    return bytesToHex(await app.ask(apdus, readSignature, interaction))
  }

  /**
   * Reads what one call of a transaction has hidden: the nested one with this number, else the call
   * that holds them all.
   */
  async function getTvk(path: string, index?: number): Promise<Uint8Array> {
    const isNested = index !== undefined
    if (isNested && !(Number.isInteger(index) && index >= 1 && index <= MOST_NESTED_CALLS)) {
      throw new RangeError(`transitionIndex must be an integer in [1, 31], got ${index}`)
    }
    const data = concatBytes(
      serializeDerivationPath(path),
      Uint8Array.from(isNested ? [index] : []),
    )
    return app.ask([{ ins: GET_TRANSITION_KEY, p1: Number(isNested), data }], readField)
  }

  /** A call that the signed one makes. The user has agreed to the whole already. */
  const signNestedCall = (call: Uint8Array) => sign(NESTED_CALL, withLength(call), 'None')

  return {
    getTvk,
    signNestedCall,

    getAppConfig: () => app.ask([{ ins: GET_VERSION }], reply => ({ version: readVersion(reply) })),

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

    async completeTransaction(path: string, plan: string, report: ReportProgress) {
      const getKey = (index?: number) => getTvk(path, index)
      return JSON.stringify(await addCallKeys(JSON.parse(plan), getKey, report))
    },

    async signTransaction(path: string, plan: string, { viewKey }: { viewKey?: string } = {}) {
      const signer = {
        signRootIntent: (intent: Uint8Array) =>
          sign(ROOT_INTENT, concatBytes(serializeDerivationPath(path), withLength(intent))),
        signNestedCall,
        signFeeIntent: (intent: Uint8Array) => sign(FEE_INTENT, withLength(intent)),
      }
      return JSON.stringify(await signPlan(signer, JSON.parse(plan), viewKey))
    },
  }
})

const withLength = (message: Uint8Array): Uint8Array =>
  concatBytes(Uint8Array.of(message.length >> 8, message.length & 0xff), message)

function readField(reply: ApduParser): Uint8Array {
  const length = required(reply.extract8BitUInt(), 'The length of the answer is missing')
  return required(reply.extractFieldByLength(length), 'The answer is too short')
}

const readText = (reply: ApduParser): string => reply.encodeToString(readField(reply))
