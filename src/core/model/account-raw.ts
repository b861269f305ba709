import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { AccountReadiness, Nft, PaymentNotice } from './account.ts'
import type { BalanceHistoryCache, BalanceMovement } from './balance-history.ts'
import type { OperationRaw } from './operation.ts'
import type { StakingPositionRaw, StakingResourcesRaw } from './staking.ts'
import type { SwapHistoryEntryRaw } from './swap-history.ts'

type HoldingRaw = {
  id: string
  balance: string
  spendableBalance?: string
  creationDate?: string
  operationsCount?: number
  operations: OperationRaw[]
  pendingOperations: OperationRaw[]
  balanceHistoryCache?: BalanceHistoryCache
  olderMovements?: BalanceMovement[]
  swapHistory?: SwapHistoryEntryRaw[]
}

export type NftRaw = Omit<Nft, 'amount'> & { amount: string }

/** An account as the database keeps it, with the user's data. Families add their own members. */
export type AccountRaw = HoldingRaw & {
  seedIdentifier: string
  xpub?: string
  derivationMode: string
  index: number
  freshAddress: string
  freshAddressPath: string
  used?: boolean
  currencyId: string
  feesCurrencyId?: string
  blockHeight: number
  lastSyncDate: string
  syncHash?: string
  subAccounts?: TokenAccountRaw[]
  nfts?: NftRaw[]
  readiness?: AccountReadiness
  sequence?: number
  stakingResources?: StakingResourcesRaw
  stakingPositions?: StakingPositionRaw[]
  paymentNotices?: PaymentNotice[]
  name?: string
  starred?: boolean
}

export type TokenAccountRaw = HoldingRaw & {
  type: 'TokenAccountRaw'
  parentId: string
  tokenId: string
  /** The token as it was known; files of older versions lack it. */
  token?: TokenCurrency
  details?: Record<string, unknown>
  isGivenUp?: boolean
  starred?: boolean
}
