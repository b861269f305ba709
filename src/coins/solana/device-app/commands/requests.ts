import { bytesToHex } from '@noble/hashes/utils.js'
import { base58 } from '@scure/base'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { required } from '#device/commands/define-command.ts'
import { inParts, readNothing, type SolanaRequest, toSigningData } from './solana-request.ts'

export type SolanaAppConfiguration = {
  blindSigningEnabled: boolean
  pubKeyDisplayMode: 'LONG' | 'SHORT'
  version: string
  /** Whether a service may look for threats in transactions, and whether the user was asked. */
  transactionChecksEnabled: boolean
  transactionChecksOptIn: boolean
}

export const getAppConfigurationRequest: SolanaRequest<SolanaAppConfiguration> = {
  apdus: [{ ins: 0x04 }],
  read(reply) {
    const head = required(reply.extractFieldByLength(5), 'Invalid response')
    const checks = reply.extractFieldByLength(2)
    return {
      blindSigningEnabled: head[0] !== 0,
      pubKeyDisplayMode: head[1] === 0 ? 'LONG' : 'SHORT',
      version: head.slice(2).join('.'),
      transactionChecksEnabled: Boolean(checks?.[1]),
      transactionChecksOptIn: Boolean(checks?.[0]),
    }
  },
}

/** The address is the public key in base58. */
export function getPubKeyRequest(path: string, checkOnDevice = false): SolanaRequest<string> {
  return {
    apdus: [{ ins: 0x05, p1: Number(checkOnDevice), data: serializeDerivationPath(path) }],
    read: reply => base58.encode(required(reply.extractFieldByLength(32), 'Public key is missing')),
  }
}

/** The device shows the address that the user typed, even if another one stands in the payment. */
export type UserInputType = 'sol' | 'ata'
const TYPED_TOKEN_ACCOUNT = 0x08

const signingRequest =
  (ins: number) =>
  (path: string, message: Uint8Array, typed?: UserInputType): SolanaRequest<Uint8Array> => {
    const p2 = typed === 'ata' ? TYPED_TOKEN_ACCOUNT : 0
    return { apdus: inParts({ ins, p1: 1, p2 }, toSigningData(path, message)), read: readSignature }
  }

/** Shows what the app can read by itself, with the help of the descriptions that it got before. */
export const signTransactionRequest = signingRequest(0x06)

/** Shows the same, for `signShownRequest` to sign later. So the app may answer with nothing. */
export function previewTransactionRequest(
  ...transaction: Parameters<typeof signTransactionRequest>
): SolanaRequest<Uint8Array | undefined> {
  return {
    ...showRequest(...transaction),
    read: reply => (reply.getUnparsedRemainingLength() > 0 ? readSignature(reply) : undefined),
  }
}
const showRequest = signingRequest(0x08)

export function signOffChainMessageRequest(
  path: string,
  envelope: Uint8Array,
): SolanaRequest<Uint8Array> {
  return {
    apdus: inParts({ ins: 0x07, p1: 1 }, toSigningData(path, envelope)),
    read: readSignature,
  }
}

// A transaction in words: the app gets the message, then what describes it, checks that nothing is
// missing, shows it, and signs the same message.

export function previewRequest(path: string, message: Uint8Array): SolanaRequest<void> {
  return {
    apdus: inParts({ ins: 0x0a, p1: 1 }, toSigningData(path, message)),
    read: readNothing,
  }
}
export const finishDescriptionRequest: SolanaRequest<void> = {
  apdus: [{ ins: 0x0c }],
  read: readNothing,
}
export const showDescriptionRequest: SolanaRequest<void> = {
  apdus: [{ ins: 0x0b }],
  read: readNothing,
}
export const signShownRequest = signingRequest(0x09)

/** Any description whose own tags say what it is about. */
export const describeRequest = (descriptor: Uint8Array): SolanaRequest<void> => ({
  apdus: inParts({ ins: 0x21 }, descriptor),
  read: readNothing,
})

/** Ties what a service signs to this moment and device. */
export const getChallengeRequest: SolanaRequest<string> = {
  apdus: [{ ins: 0x20 }],
  read: reply => bytesToHex(required(reply.extractFieldByLength(4), 'Challenge key is missing')),
}

/** Asks the user whether transactions may be checked; true when they may. */
export const transactionCheckOptInRequest: SolanaRequest<boolean> = {
  apdus: [{ ins: 0x23, p1: 1, data: Uint8Array.of(0) }],
  read: reply => Boolean(reply.extract8BitUInt()),
}

function readSignature(reply: ApduParser): Uint8Array {
  return required(reply.extractFieldByLength(64), 'Signature is missing')
}
