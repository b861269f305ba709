import type { ReactNode } from 'react'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'

export type RecipientFieldProps = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: TransactionCommon
  status: TransactionStatus
  onChangeTransaction(transaction: TransactionCommon): void
  label?: ReactNode
  autoFocus?: boolean | undefined
  withQrCode?: boolean | undefined
  /** A recipient that the opener proposes; it is taken over once, and then `resetInitValue` is called. */
  initValue?: string | undefined
  resetInitValue?: (() => void) | undefined
}
