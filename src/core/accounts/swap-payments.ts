import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SwapHistoryEntry } from '#core/model/swap-history.ts'

/** A payment that failed has moved nothing but fees, and that is in its id. */
export function findSwapPayment(
  { operationId }: SwapHistoryEntry,
  operations: readonly Operation[],
): Operation | undefined {
  return (
    operations.find(({ id }) => id === operationId) ??
    operations.find(({ hash }) => hash && operationId.includes(`-${hash}-`))
  )
}

/** The swaps with the dates of their payments, which may be forgotten before them. */
export function dateSwaps(
  { swapHistory, operations }: Pick<AccountLike, 'swapHistory' | 'operations'>,
  /** Only these know of a token payment that failed. */
  ofMainAccount: readonly Operation[],
): SwapHistoryEntry[] {
  return swapHistory.map(swap => {
    if (swap.paidAt) return swap
    const payment = findSwapPayment(swap, operations) ?? findSwapPayment(swap, ofMainAccount)
    return payment ? { ...swap, paidAt: payment.date } : swap
  })
}
