import type { BigNumber } from '#core/amounts/big-number.ts'
import { ReviewedPaymentChanged } from '#core/errors/coin-errors.ts'
import type { ReviewedAmounts } from '#core/model/transaction.ts'

// Between the user's yes in the wallet and the signature, a node may tell something else than before.

/** How much "everything" is: what has come in since the review stays in the account. */
export function keepReviewedAmount(most: BigNumber, reviewed?: ReviewedAmounts): BigNumber {
  if (!reviewed) return most
  if (most.lt(reviewed.amount)) throw new ReviewedPaymentChanged()
  return reviewed.amount
}

/** A lower fee harms nobody. */
export function requireReviewedFee(fee: BigNumber, reviewed?: ReviewedAmounts): void {
  if (reviewed && fee.gt(reviewed.estimatedFees)) throw new ReviewedPaymentChanged()
}
