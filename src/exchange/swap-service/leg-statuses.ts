import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { SwapStatusValue } from '../types/swap-status.ts'

export const SETTLED_SWAP_STATUSES: readonly string[] = ['finished', 'refunded', 'expired']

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

/** Also one on hold, or one that the provider does not know yet. */
export const isSwapUnsettled = (status: string) => !SETTLED_SWAP_STATUSES.includes(status)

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
