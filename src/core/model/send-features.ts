import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from './account.ts'
import type { AccountBridge } from './account-bridge.ts'
import type { TransactionCommon } from './transaction.ts'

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
  hasPendingBalance?: boolean
  icon?: string
  hideSubtitle?: boolean
}

/** For accounts that hold several balances, of which a transaction spends one. */
export type BalanceTypeConfig = {
  getOptions(o: { account: Account }): BalanceTypeOption[]
  getSelectedOptionId(transaction: TransactionCommon): string
  buildSelectionPatch(optionId: string): Partial<TransactionCommon>
}

/** What the send screens offer for a family. What is absent is not offered. */
export type SendFeatures = {
  memo?: { type: string; maxLength?: number; maxValue?: number | string; options?: string[] }
  supportsDomain?: boolean
  feePresets?: boolean
  customFees?: boolean
  coinControl?: boolean
  /** A fee preset is chosen from the start. */
  defaultStrategy?: boolean
  /** True unless it is set to false. */
  canSendMax?: boolean
  amountEffects?: AmountEffect[]
  balanceType?: BalanceTypeConfig
}
