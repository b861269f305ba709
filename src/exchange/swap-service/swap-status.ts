import { flattenAccounts } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { readPositiveAmount } from '#core/currencies/uri-amount.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { Account } from '#core/model/account.ts'
import { isSwapUnsettled, type SwapHistoryEntry } from '#core/model/swap-history.ts'
import type { SwapStatusAnswer, SwapStatusRequest, SwapStatusValue } from '../types/swap-status.ts'
import {
  computeSwapLegStatuses,
  isSwapStatusValue,
  STATUS_WITH_TRANSACTION_ID_PROVIDERS,
} from './leg-statuses.ts'
import { getSwapStatus } from './swap-client.ts'
import { listSwapHistory, type PastSwap } from './swap-history.ts'

export const toSwapStatusRequest = ({ swapId, provider }: SwapHistoryEntry): SwapStatusRequest => ({
  swapId,
  provider,
})

/** Amounts are decimal texts in the smallest unit. */
export type SwapStatusDetails = {
  swapId: string
  provider: string
  status?: SwapStatusValue
  sendStatus?: SwapStatusValue
  receiveStatus?: SwapStatusValue
  finalAmount?: string
  fromAccountId?: string
  toAccountId?: string
  /** The main account that receives. A token account is not there before it holds something. */
  receiverAccountId?: string
  toCurrency?: CryptoOrTokenCurrency
  sentAmount?: string
  receivedAmount?: string
  feesAmount?: string
  operationHash?: string
  /** Milliseconds. */
  createdAt?: number
}

/** What the provider, the chain and the history together tell of a swap. */
export async function resolveSwapTransactionStatus(
  { swapId, provider: givenProvider }: { swapId: string; provider?: string },
  { accounts }: { accounts: readonly Account[] },
): Promise<SwapStatusDetails | { swapId: string; providerRequired: true }> {
  const swap = (await listSwapHistory(accounts)).find(past => past.swapId === swapId)
  const provider = swap?.provider ?? givenProvider
  if (!provider) return { swapId, providerRequired: true }
  const answer = await askProvider({ swapId, provider, ...describePayment(provider, swap) })
  const stored = isSwapStatusValue(swap?.status) ? swap.status : undefined
  // Providers forget a swap in the end.
  const isForgotten = answer?.status === 'unknown' && stored && !isSwapUnsettled(stored)
  const status = isForgotten ? stored : (answer?.status ?? stored)
  const operationHash = swap?.operation?.hash
  const legs = computeSwapLegStatuses({
    accounts: flattenAccounts(accounts),
    operationHash,
    providerStatus: status,
  })
  const received = answer && readFinalAmount(answer, swap?.toCurrency)
  const finalAmount = received ?? (swap?.finalAmount?.gt(0) ? swap.finalAmount : undefined)
  return {
    swapId,
    provider,
    status,
    ...legs,
    finalAmount: finalAmount?.toFixed(),
    ...(swap && describeSwap(swap)),
  }
}

/** The provider speaks of whole units, and the history keeps smallest ones. */
export function readFinalAmount(
  { finalAmount }: Pick<SwapStatusAnswer, 'finalAmount'>,
  currency: CryptoOrTokenCurrency | undefined,
): BigNumber | undefined {
  const [unit] = currency?.units ?? []
  return unit && readPositiveAmount(finalAmount, unit.magnitude)
}

function describePayment(provider: string, swap: PastSwap | undefined) {
  if (!swap || !STATUS_WITH_TRANSACTION_ID_PROVIDERS.includes(provider)) return {}
  return { transactionId: swap.operation?.hash, operationId: swap.operationId }
}

async function askProvider(request: SwapStatusRequest): Promise<SwapStatusAnswer | undefined> {
  try {
    return await getSwapStatus(request)
  } catch (error) {
    appLogger.warn('the status of a swap could not be read', { error })
    return undefined
  }
}

function describeSwap(swap: PastSwap): Partial<SwapStatusDetails> {
  const { fromAccount, toAccount, fromAmount, toAmount, finalAmount, operation } = swap
  const { receiverAccountId, toCurrency, paidAt = operation?.date } = swap
  return {
    fromAccountId: fromAccount.id,
    receiverAccountId,
    toCurrency,
    toAccountId: toAccount?.id,
    sentAmount: new BigNumber(fromAmount).abs().toFixed(),
    receivedAmount: (finalAmount?.gt(0) ? finalAmount : toAmount).toFixed(),
    ...(operation && {
      feesAmount: operation.fee.toFixed(),
      operationHash: operation.hash,
    }),
    ...(paidAt && { createdAt: paidAt.getTime() }),
  }
}
