import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, randomBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import {
  exchangeInstructions as ask,
  EXCHANGE_CLASS,
  exchangeStatuses,
  LATER_PART,
  MORE_FOLLOWS,
} from '#exchange/completion/exchange-app-codes.ts'
import { answerCommands, joinParts } from '../../device/answer-commands.ts'
import { readBytes, uint32 } from '../../device/bytes.ts'
import {
  type AppContext,
  type AppRun,
  type DeviceApp,
  StatusError,
} from '../../device/device-app.ts'
import type { CurrencyDescriptor } from '../../services/currency-descriptor.ts'
import { isSigned } from '../../services/signed-data.ts'
import { writeAmount } from '../evm/app/amounts.ts'
import { type Offer, readOffer } from './offer.ts'

/** Checks who offers an exchange and between whose accounts, and says it in words. */
export const exchangeApp: DeviceApp = { name: 'Exchange', version: '3.2.0', open: runExchangeApp }

type Provider = { name: string; publicKey: Uint8Array; isGenuine: boolean }
type Payment = Pick<Offer, 'payinAddress' | 'sent'> & { currency: CurrencyDescriptor }

/** What the app knows of the exchange that has begun. Each step needs what the one before it left. */
type Exchange = {
  type: number
  id: Uint8Array
  received: Uint8Array
  provider?: Provider
  offerBytes?: Uint8Array
  offer?: Offer
  fees?: bigint
  isSigned?: boolean
  receiver?: CurrencyDescriptor
  approved?: Payment
}

function runExchangeApp(context: AppContext): AppRun {
  let exchange: Exchange | undefined
  let signing: AppRun | undefined

  const step = (answer: (current: Exchange, data: Uint8Array) => unknown): AppRun =>
    joinParts(
      (data, { p1, p2 }) => {
        if (p2 & MORE_FOLLOWS) return undefined
        const current = need(exchange)
        if (p1 !== current.type) throw new StatusError(StatusCodes.INCORRECT_P1_P2)
        return Promise.resolve(answer(current, data)).then(() => new Uint8Array())
      },
      ({ p2 }) => !(p2 & LATER_PART),
    )

  const own = answerCommands(EXCHANGE_CLASS, {
    [ask.start]({ p1: type }) {
      signing = undefined
      exchange = { type, id: randomBytes(32), received: new Uint8Array() }
      return exchange.id
    },

    [ask.setProvider]: step((current, data) => {
      const [name, , publicKey] = readFields(data, 3)
      current.received = data
      current.provider = { name: toText(name), publicKey: need(publicKey), isGenuine: false }
    }),

    [ask.checkProvider]: step((current, signature) => {
      check(isSigned(current.received, signature), 'invalidProvider')
      need(current.provider).isGenuine = true
    }),

    [ask.takeOffer]: step((current, data) => {
      check(current.provider?.isGenuine, 'wrongOrder')
      const [bytes, fees] = readFields(data, 2)
      const offer = readOffer(current.type, need(bytes))
      check(offer, 'invalidOffer')
      check(bytesToHex(offer.deviceTransactionId) === bytesToHex(current.id), 'wrongTransactionId')
      Object.assign(current, { offer, offerBytes: bytes, fees: toNumber(fees), isSigned: false })
    }),

    [ask.checkSignature]: step((current, signature) => {
      const { publicKey } = need(current.provider)
      const isGenuine =
        signature.length === 64 && secp256k1.verify(signature, need(current.offerBytes), publicKey)
      check(isGenuine, 'signVerificationFail')
      current.isSigned = true
    }),

    [ask.checkReceiver]: step(async (current, data) => {
      const { received, payoutAddress = '' } = need(current.offer)
      current.receiver = await checkSide(context, data, received.ticker, payoutAddress)
    }),

    [ask.approve]: step(async (current, data) => {
      const { provider, offer, receiver, fees = 0n } = current
      check(current.isSigned && provider && offer, 'wrongOrder')
      check(receiver || !offer.payoutAddress, 'wrongOrder')
      const { sent, received, refundAddress, payinAddress } = offer
      const currency = await checkSide(context, data, sent.ticker, refundAddress)
      const { decimals = receiver?.decimals ?? 0 } = received
      await context.confirm(offer.title, [
        `Send ${writeAmount(sent.amount, currency.decimals, currency.ticker)}`,
        ...(received.ticker
          ? [`Get ${writeAmount(received.amount, decimals, received.ticker)}`]
          : []),
        ...offer.details,
        `Fees ${writeAmount(fees, currency.feeDecimals, currency.feeTicker)}`,
        `Through ${provider.name}`,
      ])
      current.approved = { payinAddress, sent, currency }
    }),

    [ask.startSigning]: step(({ approved }) => {
      check(approved, 'wrongOrder')
      const app = context.findInstalled(approved.currency.app)
      check(app, 'invalidCurrency')
      signing = app.open({
        ...context,
        version: app.version,
        confirm: (title, lines = [], refusal) => {
          check(isPayment(approved, lines), 'wrongPayment')
          return context.confirm(title, lines, refusal)
        },
      })
      exchange = undefined
    }),

    [ask.getChallenge]: () => uint32(0x01020304),
    [ask.setTrustedDescriptor]: step(() => {}),
  })

  return apdu => {
    if (apdu.cla === EXCHANGE_CLASS) return own(apdu)
    if (!signing) throw new StatusError(StatusCodes.CLA_NOT_SUPPORTED)
    return signing(apdu)
  }
}

/** The currency of one side, when the maker has signed it and the address is the device's own. */
async function checkSide(
  { findInstalled }: AppContext,
  data: Uint8Array,
  ticker: string,
  address?: string,
): Promise<CurrencyDescriptor> {
  const [config, signature, path] = readFields(data, 3)
  check(config && signature && isSigned(config, signature), 'invalidCurrency')
  const currency: CurrencyDescriptor = JSON.parse(toText(config))
  check(currency.ticker === ticker, 'invalidCurrency')
  if (address !== undefined) {
    const own = await findInstalled(currency.app)?.addressAt?.(readBytes(need(path)).path())
    check(own && plain(own) === plain(address), 'invalidAddress')
  }
  return currency
}

/** Whether what an app is about to sign pays what the user approved, and to whom. */
function isPayment({ payinAddress, sent, currency }: Payment, lines: string[]): boolean {
  const words = lines.flatMap(line => line.replaceAll(',', '').split(/\s/).map(plain))
  const [whole = ''] = writeAmount(sent.amount, currency.decimals, '').split(' ')
  return (
    words.includes(plain(payinAddress)) &&
    (words.includes(whole) || words.includes(String(sent.amount)))
  )
}

/** Addresses of the EVM chains are the same in either case, all others are not. */
const plain = (address: string) => (address.startsWith('0x') ? address.toLowerCase() : address)

function check(isRight: unknown, reason: keyof typeof exchangeStatuses): asserts isRight {
  if (!isRight) throw new StatusError(exchangeStatuses[reason])
}

function need<Value>(value: Value | undefined): Value {
  check(value !== undefined, 'wrongOrder')
  return value
}

function readFields(data: Uint8Array, count: number): Uint8Array[] {
  const reader = readBytes(data)
  return Array.from({ length: count }, () => reader.take(reader.number(2)))
}

const toText = (bytes: Uint8Array | undefined) => new TextDecoder().decode(bytes)
const toNumber = (bytes: Uint8Array | undefined) =>
  BigInt(`0x${bytesToHex(bytes ?? new Uint8Array()) || '0'}`)
