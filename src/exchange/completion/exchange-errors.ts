import { defineError, isErrorNamed } from '#core/errors/typed-error.ts'
import { type FeeErrorFields, feeErrorFields } from '../swap-service/swap-reports.ts'
import { exchangeStatuses, findExchangeStatus } from './exchange-app-codes.ts'

const messages = {
  WRONG_SWAP_PARAMS: 'swap params are not correctly set',
  WRONG_SELL_PARAMS: 'sell params are not correctly set',
  WRONG_FUND_PARAMS: 'fund params are not correctly set',
  ACCOUNT_ID_NOT_FOUND: 'unable to find account id in current wallet',
} as const

type ExchangeErrorCode = keyof typeof messages
type ExchangeErrorContext = { code: ExchangeErrorCode; message: string; data: object }

/** What an app asked for cannot be exchanged. */
export class ExchangeError extends Error {
  override readonly name = 'ExchangeError'
  readonly context: ExchangeErrorContext

  constructor(code: ExchangeErrorCode, data: object) {
    super(messages[code], { cause: code })
    this.context = { code, message: messages[code], data }
  }
}

/** On some chains, an account receives only the tokens that it has accepted. */
export const TokenNotAcceptedYet = defineError<{ ticker: string }>('TokenNotAcceptedYet')
/** The provider may not pay out any more. */
export const SwapOfferExpired = defineError('SwapOfferExpired')

/** The steps that the device goes through with an offer. */
export type CompleteExchangeStep =
  | 'INIT'
  | 'SET_PROVIDER'
  | 'CHECK_PROVIDER'
  | 'PROCESS_TRANSACTION'
  | 'CHECK_TRANSACTION_SIGNATURE'
  | 'CHECK_PAYOUT_ADDRESS'
  | 'CHECK_REFUND_ADDRESS'
  | 'CHECK_PAYMENT'
  | 'SIGN_COIN_TRANSACTION'

export class CompleteExchangeError extends Error {
  override readonly name = 'CompleteExchangeError'
  readonly step: CompleteExchangeStep
  /** What went wrong, in a word. */
  readonly title: string

  constructor(step: CompleteExchangeStep, title: string, message: string) {
    super(message)
    this.step = step
    this.title = title
  }
}

/** Only what the Exchange app itself answers is an error of the exchange. */
export function toCompleteExchangeError(step: CompleteExchangeStep, error: unknown): unknown {
  if (!isErrorNamed(error, 'TransportStatusError')) return error
  const { statusCode } = error as { statusCode?: unknown }
  if (typeof statusCode !== 'number' && step !== 'CHECK_REFUND_ADDRESS') return error
  const status = typeof statusCode === 'number' ? statusCode : exchangeStatuses.invalidAddress
  const { errorName, errorMessage } = findExchangeStatus(status)
  return new CompleteExchangeError(step, errorName, errorMessage)
}

/** While it signs, the device answers as the app of the coin. Only this refusal is of the exchange. */
export function toPaymentError(error: Error): Error {
  const { statusCode } = error as { statusCode?: unknown }
  if (statusCode !== exchangeStatuses.wrongPayment) return error
  return toCompleteExchangeError('SIGN_COIN_TRANSACTION', error) as Error
}

/** The device did not take the provider's signature, which trying again may mend. */
export function isSignatureVerificationError(error: unknown): error is CompleteExchangeError {
  const { step, title } = (error ?? {}) as Partial<CompleteExchangeError>
  return (
    isErrorNamed(error, 'CompleteExchangeError') &&
    step === 'CHECK_TRANSACTION_SIGNATURE' &&
    title === 'signVerificationFail'
  )
}

export type SwapAttempt = { retryCount: number; willRetryOnSignatureError: boolean }

export const shouldRetryOnSignatureError = (
  attempt: Partial<SwapAttempt> | undefined,
  error: unknown,
): boolean => attempt?.willRetryOnSignatureError === true && isSignatureVerificationError(error)

/** Tells the attempts of one swap apart, for those who read the reports. */
export function withRetryCode<Thrown>(error: Thrown, retryCount: number) {
  if (!isSignatureVerificationError(error)) return error
  const { step, title, message } = error
  return new CompleteExchangeError(step, title, `${message} Code: R${retryCount}`)
}

type ErrorCause = { name?: string; message?: string; swapCode?: string }
type NormalizedError = { name?: string; message: string; cause?: ErrorCause }

/** Whatever was thrown, as the reports tell it. */
export function normalizeExchangeError(thrown: unknown): NormalizedError {
  const unknown = 'Unknown error'
  if (!thrown) return { message: unknown }
  if (typeof thrown === 'string') return { message: thrown }
  const error = thrown as { name?: string; message?: string; cause?: ErrorCause | null }
  const { name: causeName, message: causeMessage, swapCode } = error.cause ?? {}
  const own = error.name && error.name !== 'Error' ? error.name : undefined
  const name = own ?? causeName ?? error.name
  const cause = { name: causeName, message: causeMessage, swapCode }
  return {
    ...(name && { name }),
    message: error.message || causeMessage || name || unknown,
    ...(Object.values(cause).some(Boolean) && { cause }),
  }
}

export function getCompleteExchangeStep(error: unknown): string {
  const { step } = (error ?? {}) as { step?: unknown }
  if (typeof step === 'string') return step
  const isUnsent = isErrorNamed(error, 'DisabledTransactionBroadcastError')
  return isUnsent ? 'SIGN_COIN_TRANSACTION' : 'UNKNOWN_STEP'
}

/** What the error tells about gas; nothing unless it tells the balance. */
export const extractNotEnoughGasFields = (error: unknown) => extractTexts(error, 'NotEnoughGas')
export const extractNotEnoughBalanceFields = (error: unknown) =>
  extractTexts(error, 'NotEnoughBalance')

function extractTexts(error: unknown, name: keyof typeof feeErrorFields): FeeErrorFields {
  if (!isErrorNamed(error, name)) return {}
  const fields = error as unknown as Record<string, unknown>
  const [required] = feeErrorFields[name]
  if (!isText(fields[required])) return {}
  const told = feeErrorFields[name].filter(field => isText(fields[field]))
  return Object.fromEntries(told.map(field => [field, fields[field]]))
}

const isText = (value: unknown) => typeof value === 'string' && value !== ''
