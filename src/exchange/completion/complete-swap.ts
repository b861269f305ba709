import { bytesToHex } from '@noble/hashes/utils.js'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { getEnv } from '#core/env/env.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { Operation } from '#core/model/operation.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import type { SwapFlags } from '../swap-service/swap-client.ts'
import { postSwapAccepted, postSwapCancelled } from '../swap-service/swap-reports.ts'
import { NewTransactionResponse } from '../trade-messages/trade-messages.ts'
import type { Exchange } from '../types/exchange.ts'
import { ExchangeType } from '../types/exchange-type.ts'
import {
  CompleteExchangeError,
  extractNotEnoughBalanceFields,
  extractNotEnoughGasFields,
  getCompleteExchangeStep,
  normalizeExchangeError,
  type SwapAttempt,
  shouldRetryOnSignatureError,
  withRetryCode,
} from './exchange-errors.ts'

export type SwapToComplete = {
  provider: string
  exchange: Exchange
  transaction: TransactionCommon
  binaryPayload: Uint8Array
  signature: Uint8Array
  swapId: string
  rate?: number
  rateType?: 'fixed' | 'float'
  /** Of the device that began the exchange, as are the next three. */
  deviceModelId?: DeviceModelId
  exchangeAppVersion?: string
  signingAppName?: string
  signingAppVersion?: string
  /** Of the page that the user swaps on. */
  swapAppVersion?: string
  isEmbedded?: boolean
  swapEntryPoint?: string
  flags?: SwapFlags
}

export type CompletedSwap = {
  operationHash: string
  swapId: string
  /** When the caller has it: its hash is the payment's. */
  operation?: Operation
}

type Report = (properties: Record<string, unknown>) => void

export type SwapContext = {
  tracking: Record<'swapSignatureVerificationRetry' | 'completeExchangeSuccess', Report>
  /** Shows the exchange, has the device sign and sends the payment. The first report counts. */
  showExchange(
    question: SwapToComplete &
      SwapAttempt & {
        exchangeType: ExchangeType
        onSuccess(swap: CompletedSwap): void
        /** Also when the user leaves. */
        onCancel(error: unknown): void
      },
  ): void
}

const MOST_RETRIES = 2

/** Lets the user complete a swap. A signature that the device does not take is tried again. */
export async function completeSwapWithRetries(
  context: SwapContext,
  swap: SwapToComplete,
): Promise<CompletedSwap> {
  for (let retryCount = 0; ; retryCount++) {
    const attempt = { retryCount, willRetryOnSignatureError: retryCount < MOST_RETRIES }
    try {
      return await completeSwapAttempt(context, swap, attempt)
    } catch (error) {
      if (!shouldRetryOnSignatureError(attempt, error)) throw error
      context.tracking.swapSignatureVerificationRetry({
        ...describeForTracking(swap),
        retryCount: retryCount + 1,
      })
    }
  }
}

export function completeSwapAttempt(
  { tracking, showExchange }: SwapContext,
  swap: SwapToComplete,
  attempt: SwapAttempt,
): Promise<CompletedSwap> {
  return new Promise((resolve, reject) => {
    let isOver = false
    const settleOnce = (settle: () => void) => {
      if (isOver) return
      isOver = true
      settle()
    }
    showExchange({
      ...swap,
      ...attempt,
      exchangeType: ExchangeType.SWAP,
      onSuccess: completed =>
        settleOnce(() => {
          const { family: currency } = swap.transaction
          tracking.completeExchangeSuccess({ ...describeForTracking(swap), currency })
          reportSuccess(swap, completed)
          resolve(completed)
        }),
      onCancel: thrown => settleOnce(() => reject(reportFailure(swap, thrown, attempt.retryCount))),
    })
  })
}

const describeForTracking = ({ provider, isEmbedded, swapEntryPoint }: SwapToComplete) => ({
  provider,
  exchangeType: ExchangeType.SWAP,
  isEmbeddedSwap: isEmbedded,
  swapEntryPoint,
})

/** Nobody waits for the reports, and they cannot fail the swap. */
function reportSuccess(swap: SwapToComplete, { operation, operationHash }: CompletedSwap): void {
  const facts = describeForService(swap)
  if (!getEnv('DISABLE_TRANSACTION_BROADCAST')) {
    void postSwapAccepted({ ...facts, transactionId: operation?.hash ?? operationHash })
    return
  }
  const reason = 'DISABLE_TRANSACTION_BROADCAST'
  void postSwapCancelled({
    ...facts,
    ...describeApps(swap),
    swapStep: 'SIGN_COIN_TRANSACTION',
    statusCode: reason,
    errorMessage: reason,
  })
}

function reportFailure(swap: SwapToComplete, thrown: unknown, retryCount: number): Error {
  const { name = 'Error', message, cause } = normalizeExchangeError(thrown)
  const text = cause ? `${message}, ${JSON.stringify(cause)}` : message
  const error = withRetryCode(
    thrown instanceof CompleteExchangeError
      ? thrown
      : new CompleteExchangeError('INIT', name, text),
    retryCount,
  )
  const { toAccount, toParentAccount } = swap.exchange
  void postSwapCancelled({
    ...describeForService(swap),
    ...describeApps(swap),
    swapStep: getCompleteExchangeStep(error),
    swapType: swap.rateType,
    statusCode: error.title || error.name,
    errorMessage: error.message || text,
    ...readPayloadAddresses(swap),
    ...extractNotEnoughGasFields(thrown),
    ...extractNotEnoughBalanceFields(thrown),
    seedIdFrom: getPayer(swap).seedIdentifier,
    seedIdTo: toAccount && getMainAccount(toAccount, toParentAccount).seedIdentifier,
    data: describeData(swap.transaction),
  })
  return error
}

const getPayer = ({ exchange: { fromAccount, fromParentAccount } }: SwapToComplete) =>
  getMainAccount(fromAccount, fromParentAccount)

function describeForService(swap: SwapToComplete) {
  const { provider, swapId, swapAppVersion, flags, exchange, transaction, deviceModelId } = swap
  const { toAccount, toParentAccount, fromCurrency, toCurrency } = exchange
  return {
    provider,
    swapId,
    swapAppVersion,
    flags,
    sourceCurrencyId: fromCurrency.id,
    targetCurrencyId: toCurrency?.id,
    hardwareWalletType: deviceModelId,
    fromAccountAddress: getPayer(swap).freshAddress,
    toAccountAddress: toAccount && getMainAccount(toAccount, toParentAccount).freshAddress,
    fromAmount: transaction.amount.toFixed(),
  }
}

const describeApps = ({
  exchangeAppVersion,
  signingAppName,
  signingAppVersion,
}: SwapToComplete) => ({
  exchangeAppVersion,
  signingAppName,
  signingAppVersion,
})

function readPayloadAddresses({ binaryPayload }: SwapToComplete) {
  try {
    const { refundAddress, payoutAddress } = NewTransactionResponse.decode(binaryPayload)
    return { refundAddress, payoutAddress }
  } catch (error) {
    appLogger.warn('the offer of a swap could not be read', { error })
    return {}
  }
}

function describeData(transaction: TransactionCommon): string {
  const { data } = transaction as { data?: unknown }
  return `0x${data instanceof Uint8Array ? bytesToHex(data) : ''}`
}
