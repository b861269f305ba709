import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'
import { getOperationCounterpartyAddress } from './counterparty.ts'

type Facts = {
  operation: Operation
  account: AccountLike
  /** Of a token account. */
  parentAccount: Account | undefined
  isPending: boolean
  /** Newer than the last time the user looked. */
  isUnread: boolean
}

/**
 * One line of the history. A wallet may have 100,000 and shows twenty of them, so whatever follows
 * from the operation is worked out when it is asked for.
 */
export class HistoryOperationRow implements Facts {
  readonly operation: Operation
  readonly account: AccountLike
  readonly parentAccount: Account | undefined
  readonly isPending: boolean
  readonly isUnread: boolean
  /** In milliseconds: lists are ordered by it. */
  readonly time: number

  constructor({ operation, account, parentAccount, isPending, isUnread }: Facts) {
    this.operation = operation
    this.account = account
    this.parentAccount = parentAccount
    this.isPending = isPending
    this.isUnread = isUnread
    this.time = operation.date.getTime()
  }

  get id(): string {
    return `${this.account.id}_${this.operation.id}`
  }

  get date(): Date {
    return this.operation.date
  }

  get type(): OperationType {
    return this.operation.type
  }

  /** The other side's. */
  get address(): string {
    return getOperationCounterpartyAddress(this.operation)
  }

  /** What the operation added to the account. */
  get amount(): BigNumber {
    return getSignedAmount(this.operation)
  }

  get currency(): CryptoOrTokenCurrency {
    return getAccountCurrency(this.account)
  }
}
