import type { Observable } from 'rxjs'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { Account, AccountLike, TokenAccount } from './account.ts'
import type { AccountRaw, TokenAccountRaw } from './account-raw.ts'
import type { AddressResult } from './device-access.ts'
import type { Operation } from './operation.ts'
import type { BroadcastConfig, SignedOperation, SignOperationEvent } from './sign-events.ts'
import type { ReviewedAmounts, TransactionCommon, TransactionStatus } from './transaction.ts'

/** Bits of `SyncConfig.syncType`. */
export const SYNC_TYPE_PUBLIC = 1
export const SYNC_TYPE_PRIVATE = 2

export type SyncConfig = {
  paginationConfig: { operations?: number }
  blacklistedTokenIds?: string[]
  /** The user asked for it, and may miss something: what is known is compared with the chain's. */
  isUserRefresh?: boolean
  /** Only given for currencies that also have private balances. */
  syncType?: number
}

export type EditType = 'speedup' | 'cancel'

export type FormattedFeeFields = {
  formattedFeeValue: string
  formattedMaxPriorityFeePerGas: string
  formattedMaxFeePerGas: string
  formattedGasPrice: string
}

/** How a family stores what it adds to accounts and operations. */
export type AccountRawHooks<A extends Account = Account> = {
  assignToAccountRaw?(account: A, raw: AccountRaw): void
  /** Also leaves out what the account cannot have, such as collectibles on a chain without any. */
  assignFromAccountRaw?(raw: AccountRaw, account: A): void
  assignToTokenAccountRaw?(account: TokenAccount, raw: TokenAccountRaw): void
  assignFromTokenAccountRaw?(raw: TokenAccountRaw, account: TokenAccount): void
  toOperationExtraRaw?(extra: Operation['extra']): unknown
  fromOperationExtraRaw?(raw: unknown): Operation['extra']
}

/** Members that have a default; a family gives only those in which it differs. */
export type BridgeExtensions<
  T extends TransactionCommon = TransactionCommon,
  A extends Account = Account,
> = {
  isAccountEmpty(account: AccountLike): boolean
  /** The account without what a sync can fetch again. */
  clearAccount(account: A): A
  /** The last word on an account that has just been built or loaded. */
  initAccount(account: A): void
  /** An address to estimate fees with before the user has typed one. */
  getEstimationRecipient(account: A): string
  getStakesCount(account: A): number
  getSerializedAddressParameters(account: A): Uint8Array
  getStuckAccountAndOperation(
    account: AccountLike,
    parentAccount?: A | null,
  ): { account: AccountLike; parentAccount?: A; operation: Operation } | undefined
  getWalletApiSpendableBalance?(account: A): BigNumber
  /** Where embedded apps must not know all that the account has. */
  getWalletApiBalance?(account: A): BigNumber
  /** The same for a token, which is both what it has and what it can spend. */
  getWalletApiTokenBalance?(account: TokenAccount): BigNumber
  /**
   * The transaction without what the network wanted for it once: to prepare it asks anew. What the user
   * has typed stays, and so does what the fee of a replacement goes by.
   */
  withoutNetworkFees(transaction: T): T
  // Replacing a pending transaction
  isEditableOperation(account: A, operation: Operation): boolean
  isStrategyDisabled(o: { mainAccount: A; transaction: T; feeData: unknown }): boolean
  getEditTransactionPatch(o: {
    account: A
    transaction: T
    editType: EditType
  }): Promise<Partial<T>>
  getFormattedFeeFields(o: { transaction: T; mainAccount: A; locale: string }): FormattedFeeFields
  hasMinimumFundsToSpeedUp(o: { mainAccount: A; transaction: T }): Promise<boolean>
  hasMinimumFundsToCancel(o: { mainAccount: A; transaction: T }): Promise<boolean>
  isTransactionConfirmed(o: { currency: CryptoCurrency; hash: string }): Promise<boolean>
}

export type BroadcastRequest<A extends Account = Account> = {
  account: A
  signedOperation: SignedOperation
  broadcastConfig?: BroadcastConfig | undefined
  /** What the account is to remember together with the payment, such as the swap that it is for. */
  alongside?(account: Account, operation: Operation): Account
}

export type AccountBridge<
  T extends TransactionCommon = TransactionCommon,
  A extends Account = Account,
  S extends TransactionStatus = TransactionStatus,
> = AccountRawHooks<A> &
  BridgeExtensions<T, A> & {
    /** Emits functions to apply to the account as it is by then, not as it was at the start. */
    sync(account: A, config: SyncConfig): Observable<(account: Account) => Account>
    receive(
      account: A,
      o: { deviceId: string; verify?: boolean; path?: string },
    ): Observable<AddressResult>
    createTransaction(account: A): T
    /** The same object when the patch changes nothing. */
    updateTransaction(transaction: T, patch: Partial<T>): T
    /** Fills in fees and whatever else needs the network. The same object when nothing changes. */
    prepareTransaction(account: A, transaction: T): Promise<T>
    getTransactionStatus(account: A, transaction: T): Promise<S>
    estimateMaxSpendable(o: {
      account: AccountLike
      parentAccount?: Account | null
      transaction?: Partial<T> | null
    }): Promise<BigNumber>
    /** Unsubscribing stops the work on the device. */
    signOperation(o: {
      account: A
      transaction: T
      deviceId: string
      deviceModelId?: DeviceModelId
      /** What the user has agreed to: nothing else is signed, unless it only costs less. */
      reviewed?: ReviewedAmounts
    }): Observable<SignOperationEvent>
    signRawOperation(o: {
      account: A
      transaction: string
      deviceId: string
      deviceModelId?: DeviceModelId
      broadcast?: boolean
    }): Observable<SignOperationEvent>
    /** Throws `MaybeSent` when nobody answers. What is refused must never happen later. */
    broadcast(o: BroadcastRequest<A>): Promise<Operation>
    /** The operation under the hash that it will have. Asks nobody. */
    nameSent(o: BroadcastRequest<A>): Promise<Operation>
    /**
     * The operation when the network has it, under the name that it has there. Never sends, and fails
     * without an answer: only what the chain does not know is lost.
     */
    findSent(o: BroadcastRequest<A>): Promise<Operation | undefined>
    /**
     * Of the newest block that the services have read, in milliseconds; 0 while nobody can tell. Where the
     * chain tells no time, only differences count.
     */
    getLatestBlockTime(account: A): Promise<number>
    /** Looks for payments whose sending had no end, and ends it. Gives those that are on their way. */
    settleSending(accountId: string): Promise<Operation[]>
    validateAddress(address: string, o: { currencyId: string }): Promise<boolean>
  }

/** What a family with a bridge of its own writes; the defaults fill in the rest. */
export type FamilyBridge<
  T extends TransactionCommon = TransactionCommon,
  A extends Account = Account,
  S extends TransactionStatus = TransactionStatus,
> = Omit<AccountBridge<T, A, S>, keyof BridgeExtensions | 'settleSending'> &
  Partial<BridgeExtensions<T, A>> & {
    /**
     * Whether the network knows a pending payment, or something that the history lacks has its number or
     * its coins. Fails without an answer. Absent where only the history can tell.
     */
    hasTrace?(account: A, operation: Operation): Promise<boolean>
    /** Whether another one has taken its number for good, before its last block has come. */
    isDisplaced?(account: A, operation: Operation): Promise<boolean>
  }

export type DiscoveredAccount = { type: 'discovered'; account: Account }

export type CurrencyBridge = {
  /** Data that all accounts of the currency share, such as its validators. */
  preload?(currency: CryptoCurrency): Promise<unknown>
  hydrate?(data: unknown, currency: CryptoCurrency): void
  getPreloadStrategy?(currency: CryptoCurrency): { preloadMaxAge: number }
  /** Ends when every derivation scheme has been walked; unsubscribing stops the scan. */
  scanAccounts(o: {
    currency: CryptoCurrency
    deviceId: string
    syncConfig: SyncConfig
    scheme?: string | null
  }): Observable<DiscoveredAccount>
}
