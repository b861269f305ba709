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
}

export type SwapHistoryEntryRaw = Omit<
  SwapHistoryEntry,
  'fromAmount' | 'toAmount' | 'finalAmount'
> & { fromAmount: string; toAmount: string; finalAmount?: string }
