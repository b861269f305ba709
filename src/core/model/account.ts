import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoCurrency, TokenCurrency, Unit } from '#core/currencies/currency.ts'
import type { TokenAccountRaw } from './account-raw.ts'
import type { BalanceHistoryCache, BalanceMovement } from './balance-history.ts'
import type { Operation } from './operation.ts'
import type { StakingPosition, StakingResources } from './staking.ts'
import type { SwapHistoryEntry } from './swap-history.ts'

type Holding = {
  id: string
  /** In the currency's smallest unit. */
  balance: BigNumber
  spendableBalance: BigNumber
  creationDate: Date
  /** How many operations the chain knows; `operations` may hold fewer. */
  operationsCount: number
  /** Newest first. */
  operations: Operation[]
  /** Broadcast, but not yet seen by a sync. Newest first. */
  pendingOperations: Operation[]
  balanceHistoryCache: BalanceHistoryCache
  /** Of operations that are no longer stored. To be read by `listOlderMovements`. */
  olderMovements?: BalanceMovement[]
  swapHistory: SwapHistoryEntry[]
}

/** One account on one chain. Families add their own record, such as `tronResources`. */
export type Account = Holding & {
  type: 'Account'
  seedIdentifier: string
  xpub?: string
  derivationMode: string
  index: number
  freshAddress: string
  freshAddressPath: string
  /** False for an account that never had an operation. */
  used: boolean
  currency: CryptoCurrency
  /** What fees are paid in, when it is not the account's own currency. */
  feesCurrency?: CryptoCurrency | TokenCurrency
  blockHeight: number
  lastSyncDate: Date
  /** Changes when token lists or settings ask for a sync from the first block. */
  syncHash?: string
  subAccounts?: TokenAccount[]
  /** Stored token accounts whose token nobody knows at present. They go back into storage. */
  unknownTokenAccounts?: TokenAccountRaw[]
  nfts?: Nft[]
  readiness?: AccountReadiness
  sequence?: number
  stakingResources?: StakingResources
  stakingPositions?: StakingPosition[]
  /** Each is kept until the user has read it. */
  paymentNotices?: PaymentNotice[]
}

/** Of a payment that came to nothing. */
export type PaymentNotice = {
  hash: string
  /** What was paid, in the smallest unit. */
  value: string
  unit: Unit
  /** Of one that was refused when no screen was left to say so. Others were forgotten or displaced. */
  reason?: 'refused' | 'expired'
}

export type TokenAccount = Holding & {
  type: 'TokenAccount'
  parentId: string
  token: TokenCurrency
  /** What the family knows of it beside the balance, such as that it is frozen. Stored as JSON. */
  details?: Record<string, unknown>
  /** The chain no longer lists it with the account, which may have to accept it anew. */
  isGivenUp?: boolean
}

export type AccountLike = Account | TokenAccount

/** Whether the chain lets the account send; `reason` names what is missing. */
export type AccountReadiness = { ready: boolean; reason?: string }

export type Nft = {
  id: string
  tokenId: string
  amount: BigNumber
  contract: string
  standard: string
  currencyId: string
  metadata?: unknown
}

/** What the user adds to an account. It is stored in the same record as the account. */
export type AccountUserData = { id: string; name: string; starredIds: string[] }
