import protobuf from 'protobufjs'

/** The messages that providers sign, read and written by a library that the wallet does not use. */
const { root } = protobuf.parse(`
  syntax = "proto3";
  package taliso_trade;
  message UDecimal { bytes coefficient = 1; uint32 exponent = 2; }
  message NewTransactionResponse {
    string payin_address = 1;
    string payin_extra_id = 2;
    string refund_address = 3;
    string refund_extra_id = 4;
    string payout_address = 5;
    string payout_extra_id = 6;
    string currency_from = 7;
    string currency_to = 8;
    bytes amount_to_provider = 9;
    bytes amount_to_wallet = 10;
    string device_transaction_id = 11;
    bytes device_transaction_id_ng = 12;
  }
  message NewSellResponse {
    string trader_email = 1;
    string in_currency = 2;
    bytes in_amount = 3;
    string in_address = 4;
    string out_currency = 5;
    UDecimal out_amount = 6;
    bytes device_transaction_id = 7;
    string in_extra_id = 8;
  }
  message NewFundResponse {
    string user_id = 1;
    string account_name = 2;
    string in_currency = 3;
    bytes in_amount = 4;
    string in_address = 5;
    bytes device_transaction_id = 6;
    string in_extra_id = 7;
  }
`)

export const tradeMessages = [
  'NewTransactionResponse',
  'NewSellResponse',
  'NewFundResponse',
] as const

export const findTradeMessage = (name: (typeof tradeMessages)[number]) =>
  root.lookupType(`taliso_trade.${name}`)

export function toAmountBytes(amount: bigint): Uint8Array {
  const hex = amount.toString(16)
  return Uint8Array.from(Buffer.from(hex.length % 2 ? `0${hex}` : hex, 'hex'))
}

export const readAmount = (bytes: Uint8Array): bigint =>
  BigInt(`0x${Buffer.from(bytes).toString('hex') || '0'}`)
