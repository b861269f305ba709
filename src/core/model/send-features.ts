import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency, Unit } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from './account.ts'
import type { AccountBridge } from './account-bridge.ts'
import type { TransactionCommon, TransactionStatus } from './transaction.ts'

/** A change that the family makes to a transaction once its amount is known. */
export type AmountEffect = {
  run(o: {
    account: AccountLike
    parentAccount?: Account | null
    transaction: TransactionCommon
    bridge: AccountBridge
  }): Promise<Partial<TransactionCommon> | undefined>
}

export type BalanceTypeOption = {
  id: string
  translationKey: string
  /** Null when it takes a sync to know it. */
  balance?: BigNumber | null
  /** When the wallet has last looked for it, where no sync does. */
  updatedAt?: Date | null | undefined
  hasPendingBalance?: boolean
  icon?: string
  hideSubtitle?: boolean
}

/** For accounts that hold several balances, of which a transaction spends one. */
export type BalanceTypeConfig = {
  getOptions(o: {
    account: AccountLike
    parentAccount?: Account | null | undefined
  }): BalanceTypeOption[]
  getSelectedOptionId(transaction: TransactionCommon): string
  buildSelectionPatch(optionId: string): Partial<TransactionCommon>
}

/** A part of the fee that the user can type. */
export type CustomFeeField = {
  /** The transaction's field that takes the amount. Its label is under `newSendFlow.customFees.<key>`. */
  key: string
  /** What the transaction pays now. */
  value?: BigNumber | null | undefined
  /** In which it is typed. */
  unit: Unit
  suggestedRange?: { min: BigNumber; max: BigNumber } | undefined
  /** Another figure that helps to choose; its label is under the same prefix. */
  helper?: { key: string; value: BigNumber | null } | undefined
  /** Names a text that helps to choose. */
  hint?: string | undefined
  /** Where the status keeps what is wrong with it, when not under `key`. */
  statusKey?: string | undefined
}

/** An asset in which the fee can be paid. */
export type FeeAssetOption = {
  id: string
  currency: CryptoOrTokenCurrency
  balance?: BigNumber
}

/** What was typed goes into the transaction together with the fee strategy "custom". */
export type CustomFees = {
  listFields(o: { account: Account; transaction: TransactionCommon }): CustomFeeField[]
  assets?: {
    getOptions(o: { account: Account }): FeeAssetOption[]
    getSelectedOptionId(transaction: TransactionCommon): string
    buildSelectionPatch(optionId: string, o: { account: Account }): Partial<TransactionCommon>
  }
}

/** An output of an earlier transaction, which is spent as a whole. */
export type Coin = {
  id: string
  address: string
  value: BigNumber
  /**
   * No block holds it yet, a payment that waits for its block has spent it, or it was mined too
   * lately to be spent.
   */
  state?: 'unconfirmed' | 'spent' | 'immature' | undefined
  /** The user keeps it out of the transaction. */
  isExcluded: boolean
  isUsed: boolean
}

export type CoinPickingStrategy = {
  value: number
  /** Its name is under `newSendFlow.coinControl.strategies.<key>`. */
  key: string
  /** The user says which coins may be spent. */
  isCustom?: boolean
}

/** For chains whose accounts hold single coins. */
export type CoinControl = {
  /** Absent where every payment spends coins that the user can choose. */
  isOffered?(transaction: TransactionCommon): boolean
  strategies: CoinPickingStrategy[]
  getStrategy(transaction: TransactionCommon): number
  buildStrategyPatch(transaction: TransactionCommon, strategy: number): Partial<TransactionCommon>
  listCoins(o: {
    account: Account
    transaction: TransactionCommon
    status: TransactionStatus
  }): Coin[]
  /** Keeps a coin out of the transaction, or lets it in again. */
  buildTogglePatch(transaction: TransactionCommon, coinId: string): Partial<TransactionCommon>
  /** What comes back to the account. */
  getChange(status: TransactionStatus): BigNumber
}

/** What the send screens offer for a family. What is absent is not offered. */
export type SendFeatures = {
  memo?: {
    type: string
    maxLength?: number
    maxValue?: number | string
    /** The types among which the user chooses; `type` is the first choice. */
    options?: string[]
  }
  supportsDomain?: boolean
  feePresets?: boolean
  customFees?: CustomFees
  coinControl?: CoinControl
  /** A fee preset is chosen from the start. */
  defaultStrategy?: boolean
  /** False while a service is missing that every payment needs. */
  canSend?: boolean
  /** True unless it is set to false. */
  canSendMax?: boolean
  amountEffects?: AmountEffect[]
  balanceType?: BalanceTypeConfig
}
