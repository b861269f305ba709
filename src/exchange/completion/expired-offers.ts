import { flattenAccounts } from '#core/accounts/account-parts.ts'
import { findSwapPayment } from '#core/accounts/swap-payments.ts'
import { answerInTime } from '#core/async/retry.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { getSwapStatus } from '../swap-service/swap-client.ts'
import type { SwapStatusRequest } from '../types/swap-status.ts'

/** Milliseconds. What is signed does not stay valid for long on each chain. */
const LONGEST_WAIT = 5000

/** Without an answer, the offer counts as good. */
export async function isOfferExpired({ provider, swapId }: SwapStatusRequest): Promise<boolean> {
  const answer = await answerInTime(getSwapStatus({ provider, swapId }), LONGEST_WAIT)
  return answer?.status === 'expired'
}

/** Whether the payment is for a swap whose offer has run out. */
export async function isSwapExpired(payer: Account, payment: Operation): Promise<boolean> {
  const swaps = flattenAccounts([payer]).flatMap(({ swapHistory }) => swapHistory)
  const swap = swaps.find(one => findSwapPayment(one, [payment]))
  return !!swap && isOfferExpired(swap)
}
