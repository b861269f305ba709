import type { ReactNode } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'

export type AmountFieldProps = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: TransactionCommon
  status: TransactionStatus
  bridgePending?: boolean | undefined
  onChangeTransaction(transaction: TransactionCommon): void
  label?: ReactNode
  autoFocus?: boolean | undefined
  /** Offers to send all there is, where the family can. */
  withUseMaxLabel?: boolean | undefined
  /** An amount that the opener proposes; it is taken over once, and then `resetInitValue` is called. */
  initValue?: BigNumber | undefined
  resetInitValue?: (() => void) | undefined
}
