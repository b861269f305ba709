/** What quotes say in place of a price or beside it. */
export const QuoteWarningCode = {
  HIGH_VALUE_LOSS: 'highValueLoss',
  PELLO_A_PROVIDER_INCOMPATIBILITY: 'pelloAProviderIncompatibility',
  UNREALISTIC_QUOTE: 'unrealisticQuote',
  UNKNOWN_RECEIVE_FIAT_PRICE: 'unknownReceiveFiatPrice',
} as const
export type QuoteWarningCode = (typeof QuoteWarningCode)[keyof typeof QuoteWarningCode]

export const FeeWarningCode = { NOT_ENOUGH_BALANCE_FOR_FEES: 'notEnoughBalanceForFees' } as const
export type FeeWarningCode = (typeof FeeWarningCode)[keyof typeof FeeWarningCode]

export const CurrencyWarningCode = {
  PELLO_A_CURRENCY_INCOMPATIBILITY: 'pelloACurrencyIncompatibility',
} as const
export type CurrencyWarningCode = (typeof CurrencyWarningCode)[keyof typeof CurrencyWarningCode]

export const QuoteFailureCode = {
  AMOUNT_OFF_LIMITS: 'amount_off_limits',
  FAILED_TO_GET_QUOTE_ERROR: 'failed_to_get_quote_error',
} as const
export type QuoteFailureCode = (typeof QuoteFailureCode)[keyof typeof QuoteFailureCode]

export const QuoteErrorCode = {
  AMOUNT_TOO_HIGH: 'amountTooHigh',
  AMOUNT_TOO_LOW: 'amountTooLow',
  TALISO_KOVA_VERSION_INCOMPATIBILITY: 'talisoKovaVersionIncompatibility',
  NO_QUOTES: 'noQuotes',
  QUOTE_INPUT_RESOLUTION_FAILED: 'quoteInputResolutionFailed',
} as const
export type QuoteErrorCode = (typeof QuoteErrorCode)[keyof typeof QuoteErrorCode]
