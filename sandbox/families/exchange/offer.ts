import { findTradeMessage, readAmount } from './trade-schema.ts'

type Money = { ticker: string; amount: bigint; decimals?: number }

/** What the three kinds of offers have in common, for the device to check and to say. */
export type Offer = {
  title: string
  deviceTransactionId: Uint8Array
  payinAddress: string
  /** Only of a swap. */
  refundAddress?: string
  payoutAddress?: string
  sent: Money
  received: Money
  details: string[]
}

type Fields = Record<string, string> & {
  [bytes in
    | 'amountToProvider'
    | 'amountToWallet'
    | 'inAmount'
    | 'deviceTransactionIdNg']: Uint8Array
} & { deviceTransactionId: Uint8Array; outAmount?: { coefficient: Uint8Array; exponent: number } }

const readers = [readSwap, readSell, readFund]

/** Nothing for bytes that are no offer. */
export function readOffer(type: number, bytes: Uint8Array): Offer | undefined {
  try {
    return readers[type]?.(bytes)
  } catch {
    return undefined
  }
}

function readSwap(bytes: Uint8Array): Offer {
  const offer = decode('NewTransactionResponse', bytes)
  const { payinAddress = '', refundAddress = '', payoutAddress = '' } = offer
  const { currencyFrom = '', currencyTo = '' } = offer
  return {
    title: 'Swap',
    deviceTransactionId: offer.deviceTransactionIdNg,
    payinAddress,
    refundAddress,
    payoutAddress,
    sent: { ticker: currencyFrom, amount: readAmount(offer.amountToProvider) },
    received: { ticker: currencyTo, amount: readAmount(offer.amountToWallet) },
    details: [],
  }
}

function readSell(bytes: Uint8Array): Offer {
  const {
    inAddress = '',
    traderEmail,
    outCurrency = '',
    outAmount,
    ...offer
  } = decode('NewSellResponse', bytes)
  return {
    title: 'Sell',
    deviceTransactionId: offer.deviceTransactionId,
    payinAddress: inAddress,
    sent: { ticker: offer.inCurrency ?? '', amount: readAmount(offer.inAmount) },
    received: {
      ticker: outCurrency,
      amount: readAmount(outAmount?.coefficient ?? new Uint8Array()),
      decimals: outAmount?.exponent ?? 0,
    },
    details: [`For ${traderEmail}`],
  }
}

function readFund(bytes: Uint8Array): Offer {
  const { inAddress = '', accountName, ...offer } = decode('NewFundResponse', bytes)
  return {
    title: 'Fund an account',
    deviceTransactionId: offer.deviceTransactionId,
    payinAddress: inAddress,
    sent: { ticker: offer.inCurrency ?? '', amount: readAmount(offer.inAmount) },
    received: { ticker: '', amount: 0n },
    details: [`Account ${accountName}`],
  }
}

const decode = (name: Parameters<typeof findTradeMessage>[0], bytes: Uint8Array) =>
  findTradeMessage(name).decode(bytes) as unknown as Fields
