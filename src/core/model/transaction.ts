import type { BigNumber } from '#core/amounts/big-number.ts'

export type DomainResolution = {
  registry: string
  address: string
  domain: string
  type: 'forward' | 'reverse'
}

/** What every family's transaction has; each family adds its own fields. */
export type TransactionCommon = {
  family: string
  amount: BigNumber
  recipient: string
  useAllAmount?: boolean
  /** The token account to send from; absent or null for the coin itself. */
  subAccountId?: string | null
  recipientDomain?: DomainResolution
  memo?: string
  memoType?: string | null
  memoValue?: string
}

export type TransactionCommonRaw = Omit<TransactionCommon, 'amount'> & {
  amount: string
  /** The hash of the pending transaction that this one takes the place of. */
  replaceTxId?: string
}

export type TransactionStatus = {
  /** By the name of the field that they concern. */
  errors: Record<string, Error>
  warnings: Record<string, Error>
  estimatedFees: BigNumber
  amount: BigNumber
  totalSpent: BigNumber
  recipientIsReadOnly?: boolean
  /** The account that pays the fees, when it is not the sending one. */
  feeCurrencyAccountId?: string
}

export type ReviewedAmounts = Pick<TransactionStatus, 'amount' | 'estimatedFees'>

export type TransactionStatusRaw = {
  errors: Record<string, string>
  warnings: Record<string, string>
  estimatedFees: string
  amount: string
  totalSpent: string
  recipientIsReadOnly?: boolean
  feeCurrencyAccountId?: string
}
