import { ed25519 } from '@noble/curves/ed25519.js'
import { keccak_256 } from '@noble/hashes/sha3.js'
import { concatBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { answerCommands, joinParts } from '../../device/answer-commands.ts'
import { readBytes, withLength } from '../../device/bytes.ts'
import {
  type AppContext,
  type AppRun,
  type DeviceApp,
  StatusError,
} from '../../device/device-app.ts'
import { ed25519Key } from '../../device/test-keys.ts'
import { isSigned, SIGNATURE_LENGTH } from '../../services/signed-data.ts'
import { readCall, readNumber, type SentTransaction, toAddress } from './read-transaction.ts'

type Place = { account: number; index: number }
type Token = { ticker: string; decimals: number }

const keyAt = ({ account, index }: Place) => ed25519Key([44, 508, account, index, 0])
const addressOf = (place: Place) => toAddress(ed25519.getPublicKey(keyAt(place)))

export const addressAt = ([, , account = 0, index = 0]: number[]): string =>
  addressOf({ account, index })

export const multiversxApp: DeviceApp = {
  name: 'MultiversX',
  version: '1.0.22',
  currencyId: 'multiversx',
  addressAt,
  open: runMultiversxApp,
}

function runMultiversxApp({ confirm }: AppContext): AppRun {
  let selected: Place | undefined
  const tokens = new Map<string, Token>()

  const readPlace = (data: Uint8Array): Place => {
    const reader = readBytes(data)
    const index = reader.number(4)
    return { account: reader.number(4), index }
  }

  async function sign(text: Uint8Array): Promise<Uint8Array> {
    if (!selected) throw new StatusError(StatusCodes.SW_BAD_STATE)
    const transaction: SentTransaction = JSON.parse(new TextDecoder().decode(text))
    await confirm('Sign transaction', describe(transaction, tokens))
    return withLength(ed25519.sign(keccak_256(text), keyAt(selected)))
  }

  const answer = answerCommands(0xed, {
    2: () => Uint8Array.of(1, 0, 0, 1, 0, 22),
    async 3({ p1, data }) {
      const address = addressOf(readPlace(data))
      if (p1) await confirm('Verify address', [address])
      return withLength(address)
    },
    5({ data }) {
      selected = readPlace(data)
      return undefined
    },
    7: joinParts(
      // The text says by itself where it ends.
      received => (received.at(-1) === '}'.charCodeAt(0) ? sign(received) : undefined),
      ({ p1 }) => p1 === 0,
    ),
    8({ data }) {
      const fields = data.slice(0, -SIGNATURE_LENGTH)
      if (!isSigned(fields, data.slice(-SIGNATURE_LENGTH))) {
        throw new StatusError(StatusCodes.INCORRECT_DATA)
      }
      const reader = readBytes(fields)
      const readText = () => new TextDecoder().decode(reader.take(reader.number(1)))
      const [ticker, identifier] = [readText(), readText()]
      tokens.set(identifier, { ticker, decimals: reader.number(1) })
      return undefined
    },
  })
  return apdu => answer(apdu)
}

function describe(
  { receiver, value, data }: SentTransaction,
  tokens: ReadonlyMap<string, Token>,
): string[] {
  const [name, identifier = '', amount] = readCall(data)
  const token = tokens.get(Buffer.from(identifier, 'hex').toString())
  if (name === 'ESDTTransfer' && token) {
    const { ticker, decimals } = token
    return [`${write(readNumber(amount), decimals)} ${ticker}`, receiver]
  }
  const coins = `${write(BigInt(value), 18)} EGLD`
  return data ? [coins, receiver, Buffer.from(data, 'base64').toString()] : [coins, receiver]
}

function write(amount: bigint, decimals: number): string {
  const digits = String(amount).padStart(decimals + 1, '0')
  return `${digits.slice(0, -decimals)}.${digits.slice(-decimals)}`.replace(/\.?0+$/, '')
}

export const describeTokenFields = (
  { ticker, decimals }: Token,
  identifier: string,
  chainId: string,
): Uint8Array =>
  concatBytes(
    withLength(ticker),
    withLength(identifier),
    Uint8Array.of(decimals),
    withLength(chainId),
  )
