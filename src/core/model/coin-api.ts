import type { Observable } from 'rxjs'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoCurrency, TokenCurrency, Unit } from '#core/currencies/currency.ts'
import type { Account, AccountReadiness, TokenAccount } from './account.ts'
import type { Operation, OperationType } from './operation.ts'
import type { BroadcastConfig, SignOperationEvent } from './sign-events.ts'
import type { StakingResources } from './staking.ts'
import type { TransactionCommon } from './transaction.ts'

// Amounts on this side are bigint, in the smallest unit.

/** `native` is the chain's own coin; every other type names a token standard. */
export type Asset = {
  type: string
  assetReference?: string
  assetOwner?: string
  name?: string
  unit?: Unit
}

export type Stake = {
  uid: string
  address: string
  /** The validator or pool. */
  delegate?: string
  state: string
  stateUpdatedAt?: Date
  createdAt?: Date
  asset: Asset
  amount: bigint
  amountDeposited?: bigint
  amountRewarded?: bigint
  /** What the user can do with it now. */
  actions: string[]
  details?: Record<string, unknown>
}

export type Balance = {
  value: bigint
  asset: Asset
  locked?: bigint
  stake?: Stake
  /** Of a token that is held, when nobody tells how much: the known balance stays, whatever `value` is. */
  isUntold?: boolean
  /** Of a token: what the wallet keeps as the token account's `details`. */
  details?: TokenAccount['details']
}
export type BalanceOptions = {
  /** The tokens that the account is known to hold. */
  knownAssets?: Asset[]
  /** Where the search for others begins. */
  scanAssetsMinHeight?: number
  [option: string]: unknown
}

export type Cursor = { cursor?: string }
export type Page<Item> = { items: Item[]; next?: string }
export type PageOptions = Cursor & {
  minHeight: number
  limit?: number
  order?: 'asc' | 'desc'
  /** What the account has sent and may have failed, by hash: some chains list only what succeeds. */
  doubtful?: readonly string[]
  /** Tokens that the account has had: their histories count whatever has become of the tokens. */
  knownAssets?: Asset[]
}

export type BlockInfo = {
  height: number
  hash: string
  time: Date
  parent?: { height: number; hash: string; time?: Date }
}
export type BlockOperation = {
  type: string
  address: string
  asset: Asset
  amount?: bigint
  /** The other side of a transfer. */
  peer?: string
  [detail: string]: unknown
}
export type BlockTransaction = {
  hash: string
  failed: boolean
  operations: BlockOperation[]
  fees: bigint
  feesPayer?: string
  details?: Record<string, unknown>
}
export type Block = { info: BlockInfo; transactions: BlockTransaction[] }

export type ChainOperation = {
  id: string
  type: string
  senders: string[]
  recipients: string[]
  value: bigint
  asset: Asset
  tx: {
    hash: string
    block: { height: number; hash: string; time: Date }
    fees: bigint
    feesPayer?: string
    date: Date
    failed: boolean
  }
  details?: ChainOperationDetails
  /**
   * What a service could not tell of it today, the next sync asks for again. It does so only in families with
   * tokens or a `syncVersion`.
   */
  isUnfinished?: boolean
}
export type ChainOperationDetails = {
  /** The type as the token account shows it. */
  talisoOpType?: OperationType
  assetAmount?: string | bigint
  assetSenders?: string[]
  assetRecipients?: string[]
  parentSenders?: string[]
  parentRecipients?: string[]
  /** Moved by a contract, not by the transaction itself. */
  internal?: boolean
  sequence?: number | string | bigint
  stake?: unknown
  memo?: unknown
  /** The contract of the token that has paid `tx.fees`, in its smallest unit. */
  feeCurrencyAddress?: string
  [detail: string]: unknown
}

export type Reward = {
  stake: string
  asset: Asset
  amount: bigint
  receivedAt: Date
  transactionHash?: string
  details?: Record<string, unknown>
}

export type Validator = {
  address: string
  id?: string
  name?: string
  description?: string
  url?: string
  logo?: string
  balance?: bigint
  commissionRate?: string
  apy?: number
  details?: Record<string, unknown>
}

/** `type` names the family, or is `none` for an address that the chain does not know. */
export type AccountInfo = { type: string; [detail: string]: unknown }

/**
 * What becomes of an intent's amount: it leaves what can be spent; it stays with the account (taken
 * back, or moved to another validator); or there is none.
 */
export type AmountUse = 'spent' | 'kept' | 'none'

export type TextMemo = { type: string; kind?: string; value?: string }

export type Intent<
  Data extends { type: string } = { type: string },
  Memo extends { type: string } = TextMemo,
> = {
  intentType: 'transaction' | 'staking'
  type: string
  sender: string
  senderPublicKey?: string
  recipient: string
  amount: bigint
  /** `spent` when it is missing. */
  amountUse?: AmountUse
  useAllAmount?: boolean
  /** So many more fees stay when everything is spent, or nothing could pay for taking it back. */
  keptFees?: bigint
  asset: Asset
  memo?: Memo
  data?: Data
  sequence?: bigint
  /** Of a stake. */
  mode?: string
  valAddress?: string
  /** For chains that number their validators. */
  valId?: string
  dstValAddress?: string
  /** Names a withdrawal, where a validator can owe several. */
  withdrawId?: string
}

export type Fees = {
  value: bigint
  /** What they are paid in, when it is not the coin. */
  asset?: Asset
  parameters?: Record<string, unknown>
}
export type FeeOption = { id: string; feeAsset?: Asset }
export type FeeEstimateOptions = {
  customFeesParameters?: Record<string, unknown>
  feeOption?: { feeOptionId: string }
}
export type IntentStatus = {
  errors: Record<string, Error>
  warnings: Record<string, Error>
  estimatedFees: bigint
  amount: bigint
  totalSpent: bigint
  totalFees?: bigint
}
/** `transaction` is the unsigned text that the device signs. */
export type Crafted = {
  transaction: string
  /** The last block that can take it, on chains that let transactions expire. */
  validUntilHeight?: number
  /** Where the chain's number for it is read while it is made. */
  sequence?: bigint
  details?: Record<string, unknown>
}

export type CoinApiContext = {
  /** Of the chain that is meant, since one family serves several. */
  currencyId: string
  // biome-ignore lint/suspicious/noExplicitAny: each family reads the settings of its own currencies
  config(currencyId?: string): Promise<any>
  logger(type: string, message?: unknown, data?: unknown): void
}

export type NumberedPayment = { hash: string; sequence: bigint }

/** Every member takes the context first. */
export type CoinApiMethod<Arguments extends unknown[], Result> = (
  context: CoinApiContext,
  ...rest: Arguments
) => Result | Promise<Result>

/** One chain, as the generic bridge drives it. */
// biome-ignore lint/suspicious/noExplicitAny: a family narrows the intents that it takes
export type CoinApi<I extends Intent<any, any> = any> = {
  lastBlock: CoinApiMethod<[], BlockInfo>
  getBlockInfo: CoinApiMethod<[height: number], BlockInfo>
  getBlock: CoinApiMethod<[height: number], Block>
  getBalance: CoinApiMethod<[address: string, options?: BalanceOptions], Balance[]>
  listOperations: CoinApiMethod<[address: string, options: PageOptions], Page<ChainOperation>>
  getStakes: CoinApiMethod<[address: string, options?: Cursor], Page<Stake>>
  getRewards: CoinApiMethod<[address: string, options?: Cursor], Page<Reward>>
  getValidators: CoinApiMethod<[options?: Cursor], Page<Validator>>
  getAccountInfo: CoinApiMethod<[address: string], AccountInfo>
  /** Absent on chains that do not number an account's transactions. */
  getNextSequence?: CoinApiMethod<[address: string], bigint>
  /** As the token's own contract tells it; nothing where it does not. */
  getTokenDecimals?: CoinApiMethod<[asset: Asset], number | undefined>
  validateAddress: CoinApiMethod<[address: string, parameters?: object], boolean>
  listFeeOptions: CoinApiMethod<[intent: I], FeeOption[]>
  estimateFees: CoinApiMethod<[intent: I, options?: FeeEstimateOptions], Fees>
  validateIntent: CoinApiMethod<
    [intent: I, balances: Balance[], options?: { customFees?: Fees }],
    IntentStatus
  >
  craftTransactionData: CoinApiMethod<[intent: I], { type: string }>
  craftTransaction: CoinApiMethod<[intent: I, options?: { customFees?: Fees }], Crafted>
  craftRawTransaction: CoinApiMethod<
    [transaction: string, sender: string, publicKey: string, sequence: bigint],
    Crafted
  >
  combine: CoinApiMethod<
    [unsigned: string, signatures: string[], options?: { pubkey?: string }],
    string
  >
  /** The transaction's hash. What is refused must never happen later: the user will pay anew. */
  broadcast: CoinApiMethod<
    [signed: string, options?: { broadcastConfig?: BroadcastConfig }],
    string
  >
  /** The hash that `broadcast` will give. Asks nobody. */
  hashOf: CoinApiMethod<[signed: string], string>
  /**
   * Whether a transaction is in a block or waits for one: asked when the answer to a broadcast was lost,
   * or when it has been pending for long. Only what the chain does not know is false; without an answer
   * it throws.
   */
  hasTransaction?: CoinApiMethod<[hash: string], boolean>
  /**
   * In place of `hasTransaction` on chains that name a transaction only once they have it. Asks, and
   * never sends: what was given up would be paid.
   */
  findBroadcast?: CoinApiMethod<[signed: string], string | undefined>
  /**
   * Whether a block holds another transaction with the number of this one, so that it will never be made.
   * For chains whose histories name no numbers, and where a payment can wait for hours. Only what is
   * certain is true.
   */
  isDisplaced?: CoinApiMethod<[address: string, payment: NumberedPayment], boolean>
  /** As the chain's node tells it, for embedded apps that know the chain. */
  getTransaction?: CoinApiMethod<[hash: string], object>
}

/** The transaction of a family that runs on the generic bridge. */
export type GenericTransaction = TransactionCommon & {
  mode?: string
  nonce?: number
  fees?: BigNumber | null
  feesStrategy?: string | null
  customFees?: Fees
  valAddress?: string
  valId?: string
  dstValAddress?: string
  withdrawId?: string
  assetReference?: string
  assetOwner?: string
  familySpecificData?: object
  /** A transaction that an embedded app has built already. */
  raw?: string
}

export type OptimisticChanges = Omit<Partial<Operation>, 'subOperations'> & {
  /** In what each differs from the operation itself; an empty list when no token moves. */
  subOperations?: (Partial<Operation> & Pick<Operation, 'accountId'>)[]
}

/** In what a family differs from the others that run on the generic bridge. */
export type GenericBridgeHooks = Partial<{
  /** Fields that a new transaction has beside the common ones. */
  newTransaction(account: Account): object
  /**
   * What the family's modes are called in the history, and what becomes of their amount. The usual
   * ones need not stand here. Intents then have the mode as their `type`; an unknown one throws.
   */
  modes: Readonly<Record<string, readonly [type: OperationType, amountUse: AmountUse]>>
  /** Where it does not follow from that: what cannot be done again before the chain has told of it. */
  modesDoneOnce: readonly string[]
  computeIntentType(transaction: GenericTransaction): string
  /** Where it gives nothing, `craftTransactionData` has the word. */
  buildIntentData(transaction: GenericTransaction, account: Account): { type: string } | undefined
  buildIntentMemo(transaction: GenericTransaction): { type: string }
  /**
   * Limits and prices of the estimate that the transaction keeps: names of its own fields and of
   * `fees.parameters` alike.
   */
  feeAmounts: readonly string[]
  /** What fees are paid in, on chains that never take the coin itself. */
  feeAsset: Asset
  /** The fees that the transaction carries by now, whoever set them. */
  feesOf(transaction: GenericTransaction): Fees | undefined
  /** What an estimate changes in the transaction, beside its fees. */
  applyFees(transaction: GenericTransaction, fees: Fees): object

  /** Handed to `getBalance`; families without them refuse any. */
  balanceOptions: BalanceOptions
  getTokenFromAsset(asset: Asset): Promise<TokenCurrency | undefined>
  getAssetFromToken(token: TokenCurrency, owner: string): Asset | undefined

  /** Has the last word on how the account shows a transaction until the chain lists it. */
  describeOptimisticOperation(
    mode: string,
    account: Account,
    transaction: GenericTransaction,
  ): OptimisticChanges | undefined
  adaptOperations(
    account: Pick<Account, 'id' | 'freshAddress'>,
    operations: Operation[],
  ): Operation[]
  /** What the chain's account information adds to the account. */
  buildAccountShape(account: Account | undefined, info: AccountInfo): Partial<Account> | undefined
  getAccountReadiness(currency: CryptoCurrency, address: string): Promise<AccountReadiness>
  enrichStakingResources(
    currency: CryptoCurrency,
    address: string,
    account: Account | undefined,
    resources: StakingResources,
  ): Promise<StakingResources>
  getChainSpecificRules(): {
    /** Throws for an address that must never become an account. */
    getAccountShape?(address: string): void
    getTransactionStatus?: { throwIfPendingOperation?: boolean }
  }

  /** For chains on which a key owns accounts that are not derived from it. */
  addressLookup: {
    getAddresses(o: { publicKey: string; currency: CryptoCurrency }): Promise<string[]>
    keyControlsAccount(publicKey: string, account: Account): boolean | Promise<boolean>
  }

  /** What the signer needs to know beside the path and the transaction. */
  getDeviceSignOptions(
    transaction: GenericTransaction | { raw: string },
    account: Account,
  ): Record<string, unknown> | undefined
  signRawOperation(o: {
    account: Account
    deviceId: string
    transaction: string
  }): Observable<SignOperationEvent>

  /**
   * Milliseconds after which the chain refuses what was signed, so that the sequence number of a lost
   * transaction is free again.
   */
  signatureLifetime: number

  stakingSupported: boolean
  /** What can be sent leaves enough to take all stakes back. */
  keepsFeesForStakes: boolean
  /** Keep the stakes as the account's `stakingPositions`, not as `stakingResources`. */
  usesStakingPositions: boolean
  /** The native entries of `getBalance` add up to the balance; otherwise the first one is all. */
  partitionsNativeBalance: boolean
  accountIdFromPublicKey: boolean
  /** False when `listOperations` always gives the whole history. */
  shouldMergeOps: boolean
  /** A new value makes every account of the family sync from its first block again. */
  syncVersion: string
  /** The family that reads the records of this one, when it is another: `readRecords` names it. */
  recordSource: string
}>
