import { equalBytes } from '@noble/curves/utils.js'
import { concatBytes } from '@noble/hashes/utils.js'
import { LegacyBlock, LegacyHashMode } from '#coins/bitcoin/device-app/device-codes.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { readBytes } from '../../../../device/bytes.ts'
import { StatusError } from '../../../../device/device-app.ts'
import { type BitcoinApp, requireData } from '../bitcoin-app.ts'
import { type ReviewedOutput, reviewTransaction } from '../review-transaction.ts'
import { encodeRecoverable, signDigest } from '../sign-digest.ts'
import { createBlockFeed } from './block-reader.ts'
import { hashInput, listHashModes } from './hash-input.ts'
import {
  type NewInput,
  type NewInputs,
  type OpenTrustedInput,
  readNewInputs,
} from './new-inputs.ts'
import { readNewOutputs } from './new-outputs.ts'

type Payment = NewInputs & {
  mode: number
  changePath?: number[]
  /** What the person has said yes to. */
  approved?: { bytes: Uint8Array; outputs: ReviewedOutput[] }
  /** Zcash's app has been told what follows the outputs. */
  isCommitted?: boolean
}

/**
 * Signs one transaction at a time, input by input. The wallet sends the inputs, then the outputs,
 * which the person approves once; before each signature it repeats the input with the script that it
 * unlocks, or all of them, and perhaps the outputs.
 */
export function createPaymentSigner(app: BitcoinApp, openTrustedInput: OpenTrustedInput) {
  const feedInputs = createBlockFeed(() => readNewInputs(openTrustedInput, app.currency.id))
  let payment: Payment | undefined
  let repeated: NewInput[] = []
  let outputBytes = new Uint8Array()

  return {
    takeInputs({ p1, p2: mode, data }: Apdu): undefined {
      const isNew = mode !== LegacyHashMode.CONTINUED
      if (isNew && !listHashModes(app).includes(mode))
        throw new StatusError(StatusCodes.INCORRECT_P1_P2)
      const streamed = feedInputs(data, p1 === LegacyBlock.FIRST)
      if (!streamed) return
      if (isNew) payment = { ...streamed, mode }
      repeated = streamed.inputs
      outputBytes = new Uint8Array()
    },

    async takeOutputs({ p1, data }: Apdu): Promise<undefined> {
      if (!payment) throw new StatusError(StatusCodes.SW_BAD_STATE)
      if (p1 === LegacyBlock.CHANGE_PATH) {
        payment.changePath = readBytes(data).path()
        return
      }
      outputBytes = concatBytes(outputBytes, data)
      if (p1 !== LegacyBlock.LAST_OUTPUTS) return
      const { approved, ...waiting } = payment
      if (approved) {
        requireData(equalBytes(outputBytes, approved.bytes))
        return
      }
      payment = undefined // in case of a refusal
      const outputs = await readNewOutputs(outputBytes, waiting.changePath, app)
      await reviewPayment(app, waiting, outputs)
      payment = { ...waiting, approved: { bytes: outputBytes, outputs } }
    },

    sign({ data }: Apdu): Uint8Array {
      if (!payment?.approved) throw new StatusError(StatusCodes.SW_BAD_STATE)
      if (payment.mode === LegacyHashMode.ZCASH && !payment.isCommitted) {
        requireData(data.length === 11 && data[0] === 0)
        payment.isCommitted = true
        return new Uint8Array()
      }
      const reader = readBytes(data)
      const path = reader.path()
      reader.take(1)
      const lockTime = reader.number(4)
      const { hashType } = app.rules
      requireData(reader.number(1) === hashType)
      const [signed, ...others] = repeated.filter(({ script }) => script.length > 0)
      requireData(signed && others.length === 0)
      const { outputs } = payment.approved
      const ending = { lockTime, expiryHeight: reader.rest() }
      const digest = hashInput(app, { ...payment, outputs }, signed, ending)
      return Uint8Array.of(...encodeRecoverable(signDigest(digest, path)), hashType)
    },
  }
}

async function reviewPayment(
  app: BitcoinApp,
  { inputs, mode }: Payment,
  outputs: ReviewedOutput[],
): Promise<void> {
  const isPlain = mode === LegacyHashMode.PLAIN
  // Plain signatures hold whatever the inputs are worth, so there a claim says nothing.
  const spent = inputs.map(({ amount, isTrusted }) => (isPlain && !isTrusted ? undefined : amount))
  requireData(isPlain || !spent.includes(undefined))
  const warnings = inputs.every(({ isTrusted }) => isTrusted) ? [] : ['Unverified inputs']
  await reviewTransaction(app, { outputs, spent, warnings })
}
