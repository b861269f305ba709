import { flattenAccounts } from '#core/accounts/account-parts.ts'
import { findSwapPayment } from '#core/accounts/swap-payments.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SwapHistoryEntry } from '#core/model/swap-history.ts'
import type { SwapStatusAnswer, SwapStatusRequest } from '../types/swap-status.ts'
import {
  getPaymentStatus,
  mayStatusChange,
  STATUS_WITH_TRANSACTION_ID_PROVIDERS,
} from './leg-statuses.ts'
import { fetchSwapStatuses } from './swap-client.ts'
import { findReceivedCurrency, listPayments, updateSwapHistory } from './swap-history.ts'
import { readFinalAmount, toSwapStatusRequest } from './swap-status.ts'

/** The history with what has become of its open swaps; nothing when nothing has changed. */
export async function refreshSwapHistoryStatuses(
  entries: SwapHistoryEntry[],
  operations: readonly Operation[],
): Promise<SwapHistoryEntry[] | undefined> {
  const open = entries.filter(entry =>
    mayStatusChange(entry.status, entry.paidAt ?? findSwapPayment(entry, operations)?.date),
  )
  const onChain = open.filter(isKnownByPayment)
  const requests = open
    .filter(entry => !isKnownByPayment(entry))
    .map(entry => describeRequest(entry, operations))
  const answers = [
    ...(requests.length > 0 ? await askOnce(requests) : []),
    ...onChain.flatMap(entry => readFromChain(entry, operations) ?? []),
  ]
  const refreshed = await Promise.all(entries.map(entry => applyAnswer(entry, answers)))
  return refreshed.some((entry, index) => entry !== entries[index]) ? refreshed : undefined
}

/** Some swaps are one transaction, and its hash is their id. */
const isKnownByPayment = ({ operationId, swapId }: SwapHistoryEntry) =>
  operationId.includes(`-${swapId}-`)

function readFromChain(
  entry: SwapHistoryEntry,
  operations: readonly Operation[],
): SwapStatusAnswer | undefined {
  const payment = findSwapPayment(entry, operations)
  return payment && { ...toSwapStatusRequest(entry), status: getPaymentStatus(payment) }
}

function describeRequest(
  entry: SwapHistoryEntry,
  operations: readonly Operation[],
): SwapStatusRequest {
  const request = toSwapStatusRequest(entry)
  if (!STATUS_WITH_TRANSACTION_ID_PROVIDERS.includes(entry.provider)) return request
  const transactionId = findSwapPayment(entry, operations)?.hash
  return { ...request, transactionId, operationId: entry.operationId }
}

async function askOnce(requests: SwapStatusRequest[]): Promise<SwapStatusAnswer[]> {
  const bySwap = new Map<string, SwapStatusRequest>()
  const asked = requests.filter(({ provider }) => provider !== 'uniswap')
  for (const request of asked) {
    const earlier = bySwap.get(request.swapId)
    if (!earlier || (request.transactionId && !earlier.transactionId)) {
      bySwap.set(request.swapId, request)
    }
  }
  const duplicates = asked.length - bySwap.size
  if (duplicates > 0) log('error', 'swap: duplicate ids inside app.json, number', duplicates)
  return bySwap.size > 0 ? fetchSwapStatuses([...bySwap.values()]) : []
}

async function applyAnswer(
  entry: SwapHistoryEntry,
  answers: SwapStatusAnswer[],
): Promise<SwapHistoryEntry> {
  const answer = answers.find(({ swapId }) => swapId === entry.swapId)
  if (!answer) return entry
  const finalAmount =
    answer.finalAmount && readFinalAmount(answer, await findReceivedCurrency(entry))
  const isNewAmount = finalAmount && !entry.finalAmount?.eq(finalAmount)
  if (answer.status === entry.status && !isNewAmount) return entry
  return { ...entry, status: answer.status, ...(finalAmount && { finalAmount }) }
}

/**
 * Asks for all open swaps of an account and its token accounts. What it gives writes the answers
 * into the account as it is by then.
 */
export async function refreshAccountSwaps(
  account: Account,
): Promise<((current: Account) => Account) | undefined> {
  const changes = await Promise.all(
    flattenAccounts([account]).map(async payer => {
      const payments = listPayments(payer, account)
      const entries = await refreshSwapHistoryStatuses(payer.swapHistory, payments)
      // The others may have changed since, by a question that was asked later.
      const changed = entries?.filter(entry => !payer.swapHistory.includes(entry)) ?? []
      return { id: payer.id, changed }
    }),
  )
  if (changes.every(({ changed }) => changed.length === 0)) return undefined
  return current =>
    changes.reduce(
      (updated, { id, changed }) =>
        changed.length > 0
          ? updateSwapHistory(updated, id, history => takeStatuses(history, changed))
          : updated,
      current,
    )
}

function takeStatuses(history: SwapHistoryEntry[], refreshed: SwapHistoryEntry[]) {
  return history.map(entry => {
    const found = refreshed.find(({ swapId }) => swapId === entry.swapId)
    if (!found) return entry
    const { status, finalAmount } = found
    return { ...entry, status, ...(finalAmount && { finalAmount }) }
  })
}
