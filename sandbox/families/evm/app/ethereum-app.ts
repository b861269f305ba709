import { secp256k1 } from '@noble/curves/secp256k1.js'
import { keccak_256 } from '@noble/hashes/sha3.js'
import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { networkCodes, unverifiedInstructions } from '#coins/evm/device-app/commands/app-codes.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { answerCommands, joinParts } from '../../../device/answer-commands.ts'
import { readBytes, withLength } from '../../../device/bytes.ts'
import {
  type AppContext,
  type AppRun,
  type DeviceApp,
  StatusError,
} from '../../../device/device-app.ts'
import { addressOf } from '../../../device/ethereum-address.ts'
import { secp256k1Key } from '../../../device/test-keys.ts'
import { createContacts } from './contacts.ts'
import { createKnowledge, type OwnKnowledge, takeDescriptor } from './knowledge.ts'
import { reviewTransaction } from './review-transaction.ts'
import { encodeRlp, fromNumber, toNumber } from './rlp.ts'
import { isWhole, readTransaction } from './transaction.ts'
import { createTypedMessage } from './typed-message.ts'

/** Instructions. */
const ask = {
  getAddress: 0x02,
  signTransaction: 0x04,
  getConfiguration: 0x06,
  signMessage: 0x08,
  provideToken: 0x0a,
  signTypedMessage: 0x0c,
  setPlugin: 0x12,
  defineStruct: 0x1a,
  implementStruct: 0x1c,
  filterField: 0x1e,
  getChallenge: 0x20,
  provideName: 0x22,
  provideCall: 0x26,
  provideCallField: 0x28,
  provideNetwork: 0x30,
  checkTransactions: 0x32,
  signAuthorisation: 0x34,
} as const
const MANAGE_CONTACTS = 0x10

/** The call needs another app beside this one. */
const PLUGIN_MISSING = 0x6984

const BLIND_SIGNING = 0x01
const CHECKS = 0x10
const CHECKS_CHOSEN = 0x20

const SIGN = 0
const STORE = 1
const START_STORED = 2

export const ethereumApp: DeviceApp = {
  name: 'Ethereum',
  version: '1.23.0',
  currencyId: 'ethereum',
  addressAt: path => `0x${bytesToHex(ownAddress(path))}`,
  open: context =>
    runEthereumApp(context, { network: { chainId: 1, name: 'Ethereum', ticker: 'ETH' } }),
}

/** Other networks have apps of their own that speak the same. */
export function runEthereumApp(context: AppContext, own: OwnKnowledge): AppRun {
  const { version, allowsBlindSigning } = context
  const knowledge = createKnowledge(context, own)
  const confirm: AppContext['confirm'] = (title, lines = [], refusal) =>
    context.confirm(title, [...knowledge.takeVerdict(), ...lines], refusal)
  const contacts = createContacts(context, knowledge.addContact)
  let typedMessage = createTypedMessage(knowledge)
  let stored: Uint8Array | undefined
  let checks = 0

  const confirmBlindly = async (lines: string[]): Promise<void> => {
    if (!allowsBlindSigning()) throw new StatusError(StatusCodes.INCORRECT_DATA)
    await confirm('Blind signing', lines)
  }

  /** The path, then the transaction. */
  const signTransaction = async (
    received: Uint8Array,
    wasDescribed = false,
  ): Promise<Uint8Array> => {
    const reader = readBytes(received)
    const path = reader.path()
    const bytes = reader.rest()
    const transaction = readTransaction(bytes)
    const hash = keccak_256(bytes)
    const from = ownAddress(path)
    const { isClear, lines } = reviewTransaction(knowledge, transaction, from)
    knowledge.forgetCalls()
    // What was stored is shown in the words that came after it, or not at all.
    if (wasDescribed && !isClear) throw new StatusError(StatusCodes.INCORRECT_DATA)
    if (isClear) await confirm('Sign transaction', lines)
    else await confirmBlindly([`Hash: 0x${bytesToHex(hash)}`, ...lines])
    const { type, chainId } = transaction
    // One byte: large chain ids do not fit.
    return sign(path, hash, type === 0 ? Number((chainId * 2n + 35n) & 0xffn) : 0)
  }

  const chooseChecks = async (): Promise<Uint8Array> => {
    await confirm('Check transactions for threats')
    checks = CHECKS | CHECKS_CHOSEN
    return Uint8Array.of(1)
  }

  const takeTransaction = joinParts(
    (received, { p2 }) => {
      const reader = readBytes(received)
      reader.path()
      if (!isWhole(reader.rest())) return undefined
      if (p2 !== STORE) return signTransaction(received)
      stored = received
      return undefined
    },
    ({ p1 }) => p1 === 0,
  )

  const takeDescribed = (
    take: (payload: Uint8Array) => void,
    isFirst = ({ p1 }: Apdu) => p1 === 1,
  ): AppRun =>
    joinParts(received => {
      const payload = takeDescriptor(received)
      return payload && void take(payload)
    }, isFirst)
  const takeNetwork = takeDescribed(knowledge.addNetwork)
  const takeVerdict = takeDescribed(knowledge.addVerdict, ({ p2 }) => p2 === 1)

  const ownCommands = answerCommands(0xe0, {
    [ask.getAddress]: apdu => getAddress(context, knowledge.findNetwork, apdu),

    [ask.signTransaction](part) {
      if (part.p2 === SIGN || part.p2 === STORE) return takeTransaction(part)
      if (part.p2 !== START_STORED) throw new StatusError(StatusCodes.INCORRECT_P1_P2)
      if (!stored) throw new StatusError(StatusCodes.SW_BAD_STATE)
      const received = stored
      stored = undefined
      return signTransaction(received, true)
    },

    [ask.getConfiguration]() {
      const flags = (allowsBlindSigning() ? BLIND_SIGNING : 0) | checks
      return Uint8Array.of(flags, ...version.split('.').map(Number))
    },

    [ask.signMessage]: joinParts(
      received => {
        const reader = readBytes(received)
        const path = reader.path()
        const length = reader.number(4)
        const message = reader.rest()
        return message.length < length ? undefined : signMessage(context, path, message)
      },
      ({ p1 }) => p1 === 0,
    ),

    [ask.provideToken]: ({ data }) => knowledge.addToken(data),

    async [ask.signTypedMessage]({ p2, data }) {
      const reader = readBytes(data)
      const path = reader.path()
      const streamed = p2 === 1 ? typedMessage.finish() : undefined
      typedMessage = createTypedMessage(knowledge)
      const domainHash = streamed?.domainHash ?? reader.take(32)
      const messageHash = streamed?.messageHash ?? reader.take(32)
      if (streamed?.lines) await confirm('Sign message', streamed.lines)
      else
        await confirmBlindly([
          `Domain hash: 0x${bytesToHex(domainHash)}`,
          `Message hash: 0x${bytesToHex(messageHash)}`,
        ])
      const start = Uint8Array.of(0x19, 0x01)
      return sign(path, keccak_256(concatBytes(start, domainHash, messageHash)), 27)
    },

    [ask.setPlugin]() {
      throw new StatusError(PLUGIN_MISSING)
    },

    [ask.defineStruct](apdu) {
      // The one before was left unsigned.
      if (typedMessage.hasValues()) typedMessage = createTypedMessage(knowledge)
      return typedMessage.define(apdu)
    },
    [ask.implementStruct]: apdu => typedMessage.implement(apdu),
    [ask.filterField]: apdu => typedMessage.filter(apdu),
    [ask.getChallenge]: () => knowledge.takeChallenge(),
    [ask.provideName]: takeDescribed(knowledge.addName),
    [ask.provideCall]: takeDescribed(knowledge.addCall),
    [ask.provideCallField]: takeDescribed(knowledge.addCallField),
    [unverifiedInstructions.provideProxy]: takeDescribed(knowledge.addProxy),
    // An icon comes without its length, and this device shows none.
    [ask.provideNetwork]: apdu => (apdu.p2 === networkCodes.icon ? undefined : takeNetwork(apdu)),

    [ask.checkTransactions]: apdu => (apdu.p1 === 1 ? chooseChecks() : takeVerdict(apdu)),

    [ask.signAuthorisation]: joinParts(
      received => {
        const reader = readBytes(received)
        const path = reader.path()
        const block = takeDescriptor(reader.rest())
        return block && signAuthorisation(context, knowledge.findNetwork, path, block)
      },
      ({ p1 }) => p1 === 1,
    ),
  })
  const bookCommands = answerCommands(0xb0, { [MANAGE_CONTACTS]: contacts })

  return apdu => (apdu.cla === 0xb0 ? bookCommands(apdu) : ownCommands(apdu))
}

type FindNetwork = (chainId: number) => { name: string }

async function getAddress(
  { confirm }: AppContext,
  findNetwork: FindNetwork,
  { p1, p2, data }: Apdu,
): Promise<Uint8Array> {
  const reader = readBytes(data)
  const { node } = secp256k1Key(reader.path())
  if (!node.publicKey || !node.chainCode) throw new StatusError(StatusCodes.INCORRECT_DATA)
  const publicKey = secp256k1.Point.fromBytes(node.publicKey).toBytes(false)
  const address = addressOf(node.publicKey)
  const chainId = reader.rest()
  const network = chainId.length > 0 ? [findNetwork(Number(toNumber(chainId))).name] : []
  if (p1 === 1) await confirm('Verify address', [`0x${address}`, ...network])
  const chainCode = p2 === 1 ? node.chainCode : new Uint8Array()
  return concatBytes(withLength(publicKey), withLength(address), chainCode)
}

async function signMessage({ confirm }: AppContext, path: number[], message: Uint8Array) {
  await confirm('Sign message', [new TextDecoder().decode(message)])
  const prefix = utf8ToBytes(`\x19Ethereum Signed Message:\n${message.length}`)
  return sign(path, keccak_256(concatBytes(prefix, message)), 27)
}

/** After EIP-7702: the account hands over to a contract. */
async function signAuthorisation(
  { confirm }: AppContext,
  findNetwork: FindNetwork,
  path: number[],
  block: Uint8Array,
): Promise<Uint8Array> {
  const reader = readBytes(block)
  const take = (tag: number): Uint8Array => {
    if (reader.number(1) !== tag) throw new StatusError(StatusCodes.INCORRECT_DATA)
    return reader.take(reader.number(1))
  }
  if (toNumber(take(0)) !== 1n) throw new StatusError(StatusCodes.INCORRECT_DATA)
  const address = take(1)
  const [chainId, nonce] = [toNumber(take(2)), toNumber(take(3))]
  const network = chainId ? findNetwork(Number(chainId)).name : 'All networks'
  await confirm('Delegate account', [`Delegate to: 0x${bytesToHex(address)}`, network])
  const fields = encodeRlp([fromNumber(chainId), address, fromNumber(nonce)])
  return sign(path, keccak_256(concatBytes(Uint8Array.of(0x05), fields)), 0)
}

/** The parity of the signature, counted from `start`, then r and s. */
export function sign(path: number[], hash: Uint8Array, start: number): Uint8Array {
  const options = { prehash: false, format: 'recovered' } as const
  const [parity = 0, ...rs] = secp256k1.sign(hash, secp256k1Key(path).privateKey, options)
  return Uint8Array.of(start + parity, ...rs)
}

function ownAddress(path: number[]): Uint8Array {
  const { publicKey } = secp256k1Key(path).node
  return Uint8Array.from(Buffer.from(addressOf(publicKey ?? new Uint8Array()), 'hex'))
}
