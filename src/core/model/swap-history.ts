import type { BigNumber } from '#core/amounts/big-number.ts'

export type SwapHistoryEntry = {
  status: string
  provider: string
  operationId: string
  swapId: string
  receiverAccountId: string
  /** The received token; absent when a coin is received. */
  tokenId?: string
  fromAmount: BigNumber
  toAmount: BigNumber
  finalAmount?: BigNumber
  /** The date of the payment, which may not be stored any more. Missing until a block has it. */
  paidAt?: Date
}

export type SwapHistoryEntryRaw = Omit<
  SwapHistoryEntry,
  'fromAmount' | 'toAmount' | 'finalAmount' | 'paidAt'
> & { fromAmount: string; toAmount: string; finalAmount?: string; paidAt?: string }

export const SETTLED_SWAP_STATUSES: readonly string[] = ['finished', 'refunded', 'expired']

/** Also one on hold, or one that the provider does not know yet. */
export const isSwapUnsettled = (status: string) => !SETTLED_SWAP_STATUSES.includes(status)
