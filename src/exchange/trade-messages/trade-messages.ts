import { defineMessage } from './message-codec.ts'

/**
 * What a provider signs and the device checks: who pays whom how much, and under which id the device
 * began the exchange. The wallet only carries these messages. Amounts are bytes, the highest first.
 */
export type SwapPayload = {
  /** Where the money goes. */
  payinAddress: string
  payinExtraId: string
  refundAddress: string
  refundExtraId: string
  /** Of the account that receives. */
  payoutAddress: string
  payoutExtraId: string
  currencyFrom: string
  currencyTo: string
  amountToProvider: Uint8Array
  amountToWallet: Uint8Array
  /** The id as older devices gave it. */
  deviceTransactionId: string
  deviceTransactionIdNg: Uint8Array
}

export type SellPayload = {
  traderEmail: string
  inCurrency: string
  inAmount: Uint8Array
  inAddress: string
  outCurrency: string
  outAmount: Decimal | null
  deviceTransactionId: Uint8Array
  inExtraId: string
}

export type FundPayload = {
  userId: string
  accountName: string
  inCurrency: string
  inAmount: Uint8Array
  inAddress: string
  deviceTransactionId: Uint8Array
  inExtraId: string
}

/** The coefficient divided by ten to the power of the exponent. Unverified: these two fields. */
export type Decimal = { coefficient: Uint8Array; exponent: number }

const text = (id: number) => ({ id, kind: 'string' as const })
const bytes = (id: number) => ({ id, kind: 'bytes' as const })

const UDecimal = defineMessage<Decimal>('taliso_trade.UDecimal', {
  coefficient: bytes(1),
  exponent: { id: 2, kind: 'uint32' },
})

export const NewTransactionResponse = defineMessage<SwapPayload>(
  'taliso_trade.NewTransactionResponse',
  {
    payinAddress: text(1),
    payinExtraId: text(2),
    refundAddress: text(3),
    refundExtraId: text(4),
    payoutAddress: text(5),
    payoutExtraId: text(6),
    currencyFrom: text(7),
    currencyTo: text(8),
    amountToProvider: bytes(9),
    amountToWallet: bytes(10),
    deviceTransactionId: text(11),
    deviceTransactionIdNg: bytes(12),
  },
)

export const NewSellResponse = defineMessage<SellPayload>('taliso_trade.NewSellResponse', {
  traderEmail: text(1),
  inCurrency: text(2),
  inAmount: bytes(3),
  inAddress: text(4),
  outCurrency: text(5),
  outAmount: { id: 6, kind: UDecimal },
  deviceTransactionId: bytes(7),
  inExtraId: text(8),
})

export const NewFundResponse = defineMessage<FundPayload>('taliso_trade.NewFundResponse', {
  userId: text(1),
  accountName: text(2),
  inCurrency: text(3),
  inAmount: bytes(4),
  inAddress: text(5),
  deviceTransactionId: bytes(6),
  inExtraId: text(7),
})
