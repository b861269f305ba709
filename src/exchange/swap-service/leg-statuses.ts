import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { isSwapUnsettled } from '#core/model/swap-history.ts'
import { SwapStatusValue } from '../types/swap-status.ts'

/** Only these are asked with the payment's hash and operation. */
export const STATUS_WITH_TRANSACTION_ID_PROVIDERS: readonly string[] = [
  'thorswap',
  'lifi',
  'nearintents',
  'swapsxyz',
  'moonpay_trade',
]

export const isSwapStatusValue = (value: unknown): value is SwapStatusValue =>
  Object.values<unknown>(SwapStatusValue).includes(value)

export const isSwapPending = (status: string | undefined) => status === SwapStatusValue.Pending

const DAY = 24 * 3_600_000

/** Money that comes after an offer has run out may still be paid out or sent back, days later. */
export const mayStatusChange = (status: string, paidAt?: Date): boolean =>
  isSwapUnsettled(status) ||
  (status === 'expired' && paidAt !== undefined && Date.now() - paidAt.getTime() < 30 * DAY)

/** How far a payment is on its own chain. */
export function getPaymentStatus({ blockHeight, hasFailed }: Operation): SwapStatusValue {
  if (!blockHeight) return 'pending'
  return hasFailed ? 'refunded' : 'finished'
}

type Leg = SwapStatusValue | undefined

/**
 * The chain knows whether the money has left; whether the other arrives, only the provider does. A
 * payment that failed has moved nothing.
 */
export function computeSwapLegStatuses(o: {
  /** With the token accounts. */
  accounts: readonly AccountLike[]
  operationHash: string | undefined
  providerStatus: Leg
}): { sendStatus: Leg; receiveStatus: Leg } {
  const { accounts, operationHash, providerStatus } = o
  const payment =
    operationHash &&
    accounts
      .flatMap(({ operations, pendingOperations }) => [...operations, ...pendingOperations])
      .find(({ hash }) => hash === operationHash)
  const onChain = payment ? getPaymentStatus(payment) : undefined
  if (onChain === 'refunded') return { sendStatus: onChain, receiveStatus: onChain }
  return { sendStatus: onChain ?? providerStatus, receiveStatus: providerStatus }
}
