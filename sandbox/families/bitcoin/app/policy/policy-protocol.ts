import { utf8ToBytes } from '@noble/hashes/utils.js'
import {
  DeviceClass,
  POLICY_QUESTION_STATUS,
  PolicyInstruction,
} from '#coins/bitcoin/device-app/device-codes.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { readBytes } from '../../../../device/bytes.ts'
import { type AppRun, StatusError } from '../../../../device/device-app.ts'
import type { BitcoinApp } from '../bitcoin-app.ts'
import { getExtendedKey, getMasterFingerprint } from '../own-keys.ts'
import type { Exchange } from './questions.ts'
import { signCommittedMessage } from './sign-committed-message.ts'
import { signPsbt } from './sign-psbt.ts'
import { getWalletAddress } from './wallet-address.ts'

type Requests<Answer> = Partial<Record<number, (app: BitcoinApp, data: Uint8Array) => Answer>>

const plainRequests: Requests<Uint8Array | Promise<Uint8Array>> = {
  [PolicyInstruction.GET_EXTENDED_PUBKEY]: getExtendedPubkey,
  [PolicyInstruction.GET_MASTER_FINGERPRINT]: getMasterFingerprint,
}

const exchanges: Requests<Exchange> = {
  [PolicyInstruction.GET_WALLET_ADDRESS]: getWalletAddress,
  [PolicyInstruction.SIGN_PSBT]: signPsbt,
  [PolicyInstruction.SIGN_MESSAGE]: signCommittedMessage,
}

export function runPolicyProtocol(app: BitcoinApp): AppRun {
  let interrupted: Exchange | undefined

  return async ({ cla, ins, data }) => {
    if (cla !== DeviceClass.POLICY) throw new StatusError(StatusCodes.CLA_NOT_SUPPORTED)
    const isAnswer = ins === PolicyInstruction.CONTINUE
    const exchange = isAnswer ? interrupted : exchanges[ins]?.(app, data)
    interrupted = undefined
    if (exchange) return proceed(exchange, data)
    if (isAnswer) throw new StatusError(StatusCodes.SW_BAD_STATE)
    const answer = plainRequests[ins]
    if (!answer) throw new StatusError(StatusCodes.INS_NOT_SUPPORTED)
    return answer(app, data)
  }

  async function proceed(exchange: Exchange, answer: Uint8Array): Promise<Uint8Array> {
    const { done, value } = await exchange.next(answer)
    if (done) return value
    interrupted = exchange
    throw new StatusError(POLICY_QUESTION_STATUS, value)
  }
}

async function getExtendedPubkey(
  { confirm, rules }: BitcoinApp,
  data: Uint8Array,
): Promise<Uint8Array> {
  const reader = readBytes(data)
  const isShown = reader.number(1) === 1
  const key = getExtendedKey(reader.path(), rules)
  if (isShown) await confirm('Verify public key', [key])
  return utf8ToBytes(key)
}
