import { ed25519 } from '@noble/curves/ed25519.js'
import { base58 } from '@scure/base'
import { partFlags } from '#coins/solana/device-app/commands/app-codes.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { answerCommands, joinParts } from '../../device/answer-commands.ts'
import { readBytes } from '../../device/bytes.ts'
import {
  type AppContext,
  type AppRun,
  type DeviceApp,
  StatusError,
} from '../../device/device-app.ts'
import { ed25519Key } from '../../device/test-keys.ts'
import { createKnowledge } from './knowledge.ts'
import { reviewMessage } from './review-message.ts'

const TYPED_TOKEN_ACCOUNT = 0x08
const SIGN = 1

export const addressAt = (path: number[]): string =>
  base58.encode(ed25519.getPublicKey(ed25519Key(path)))

export const solanaApp: DeviceApp = {
  name: 'Solana',
  version: '1.14.0',
  currencyId: 'solana',
  addressAt,
  open: runSolanaApp,
}

function runSolanaApp(context: AppContext): AppRun {
  const { confirm, version, allowsBlindSigning } = context
  const knowledge = createKnowledge(context)
  /** What the user is shown in words, until it is signed. */
  let shown: Shown | undefined
  let checks = { chosen: false, enabled: false }

  async function getAddress({ p1, data }: Apdu) {
    const path = readBytes(data).path()
    if (p1 === 1) await confirm('Verify address', [addressAt(path)])
    return base58.decode(addressAt(path))
  }

  async function signTransaction(received: Uint8Array, { p2 }: Apdu) {
    const { path, bytes } = readSigningData(received)
    const lines = reviewMessage(bytes, addressAt(path), knowledge)
    if (lines) {
      const hint = p2 & TYPED_TOKEN_ACCOUNT ? ['To a token account'] : []
      await confirm('Sign transaction', [...lines, ...hint])
    } else {
      if (!allowsBlindSigning()) throw new StatusError(BLIND_SIGNING_OFF)
      await confirm('Blind signing', ['The app cannot read this transaction'])
    }
    knowledge.forget()
    return ed25519.sign(bytes, ed25519Key(path))
  }

  async function signText(received: Uint8Array) {
    const { path, bytes } = readSigningData(received)
    await confirm('Sign message', [new TextDecoder().decode(bytes).replace(/^[^a-z]*/i, '')])
    return ed25519.sign(bytes, ed25519Key(path))
  }

  /** First the message, then what describes it, then the user's word, then the same message again. */
  function preview(received: Uint8Array): Uint8Array {
    const { path, bytes } = readSigningData(received)
    shown = { path, message: bytes, isApproved: false }
    return empty
  }

  /** Everything in the message must have been described by now. */
  function complete(): undefined {
    if (!shown) throw new StatusError(StatusCodes.SW_BAD_STATE)
    shown.lines = reviewMessage(shown.message, addressAt(shown.path), knowledge)
    if (!shown.lines) throw new StatusError(StatusCodes.INCORRECT_DATA)
  }

  async function show() {
    if (!shown?.lines) throw new StatusError(StatusCodes.SW_BAD_STATE)
    await confirm('Sign transaction', shown.lines)
    shown.isApproved = true
    return undefined
  }

  async function signShown(received: Uint8Array) {
    const { path, bytes } = readSigningData(received)
    const isSame =
      shown?.isApproved && String(shown.path) === String(path) && equal(shown.message, bytes)
    shown = undefined
    knowledge.forget()
    if (!isSame) throw new StatusError(StatusCodes.SW_BAD_STATE)
    return ed25519.sign(bytes, ed25519Key(path))
  }

  async function takeCheck(apdu: Apdu) {
    if (apdu.p1 !== 1) return ignore(apdu)
    await confirm('Check transactions?', ['A service may look for threats'])
    checks = { chosen: true, enabled: true }
    return Uint8Array.of(1)
  }

  const take = (add: (descriptor: Uint8Array) => void) =>
    takeInParts(data => {
      add(data)
      return empty
    })
  /** What this app has no use for. */
  const ignore = take(() => {})

  return answerCommands(0xe0, {
    4: () =>
      Uint8Array.of(
        Number(allowsBlindSigning()),
        0,
        ...version.split('.').map(Number),
        Number(checks.chosen),
        Number(checks.enabled),
      ),
    5: getAddress,
    6: signed(signTransaction),
    7: signed(signText),
    8: signed(signTransaction),
    9: signed(signShown),
    10: signed(preview),
    11: show,
    12: complete,
    22: ignore,
    32: knowledge.takeChallenge,
    33: ignore,
    34: take(knowledge.addToken),
    35: takeCheck,
    36: take(knowledge.addInstruction),
    37: ignore,
    38: ignore,
    39: take(knowledge.addOwner),
    40: take(knowledge.addLookup),
    41: take(knowledge.addName),
  })
}

type Shown = { path: number[]; message: Uint8Array; lines?: string[]; isApproved: boolean }

/** Of the app's own, when a transaction could only be signed without seeing it. */
const BLIND_SIGNING_OFF = 0x6808

const equal = (one: Uint8Array, other: Uint8Array) => Buffer.compare(one, other) === 0

type AnswerWhole = (received: Uint8Array, part: Apdu) => ReturnType<AppRun>

const takeInParts = (answer: AnswerWhole): AppRun =>
  joinParts(
    (received, part) => (part.p2 & partFlags.more ? undefined : (answer(received, part) ?? empty)),
    ({ p2 }) => !(p2 & partFlags.extend),
  )
const empty = new Uint8Array()

function signed(answer: AnswerWhole): AppRun {
  const run = takeInParts(answer)
  return apdu => {
    if (apdu.p1 !== SIGN) throw new StatusError(StatusCodes.INCORRECT_P1_P2)
    return run(apdu)
  }
}

/** The number of keys, which is always one, its path, and what it signs. */
function readSigningData(received: Uint8Array) {
  const reader = readBytes(received)
  if (reader.number(1) !== 1) throw new StatusError(StatusCodes.INCORRECT_DATA)
  return { path: reader.path(), bytes: reader.rest() }
}
