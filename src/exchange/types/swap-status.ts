/** The words of the swap service, which the history of a swap keeps too. */
export const SwapStatusValue = {
  Pending: 'pending',
  OnHold: 'onhold',
  Expired: 'expired',
  Finished: 'finished',
  Refunded: 'refunded',
  Unknown: 'unknown',
} as const
export type SwapStatusValue = (typeof SwapStatusValue)[keyof typeof SwapStatusValue]

export type SwapStatusRequest = {
  provider: string
  swapId: string
  /** Hash of the transaction that sent the money. */
  transactionId?: string
  operationId?: string
}

export type SwapStatusAnswer = {
  provider: string
  swapId: string
  status: SwapStatusValue
  /** A decimal text in whole units of the received currency, such as "1.5". History keeps smallest units. */
  finalAmount?: string
}
