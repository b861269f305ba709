import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import type { FlowStepProps } from '#design/older/steps/flow-stepper.tsx'

export type SendStepId = 'recipient' | 'amount' | 'summary' | 'device' | 'confirmation'

/** Where a click beside the dialog may close it: later on there is too much to lose. */
const closesByBackdrop: Partial<Record<string, boolean>> = { recipient: true }

export const isSendStepLocked = (stepId: string): boolean => !closesByBackdrop[stepId]

/** What the dialog keeps, and hands to every step. */
export type SendFlow = {
  t(key: string, values?: Record<string, unknown>): string
  account: AccountLike | null | undefined
  parentAccount: Account | null | undefined
  /** The user came from this very account, so it needs no choosing. */
  openedFromAccount: boolean
  /** There is one as soon as the account's family has loaded. */
  transaction: TransactionCommon | null | undefined
  /** Of an earlier transaction while `bridgePending`. */
  status: TransactionStatus
  bridgePending: boolean
  /** Why the transaction could not be checked. The status has it, too. */
  bridgeError: Error | null
  /** Of signing or, once `signed`, of broadcasting. */
  error: Error | null
  signed: boolean
  optimisticOperation: Operation | null
  /** To be taken over by the next field that can. */
  maybeRecipient: string | undefined
  maybeAmount: BigNumber | undefined
  currencyName: string | undefined
  modalName: string
  onResetMaybeRecipient(): void
  onResetMaybeAmount(): void
  /** Proposes the same recipient, unless another one is named. */
  onChangeAccount(account: AccountLike, parentAccount?: Account | null, recipient?: string): void
  onChangeTransaction(transaction: TransactionCommon): void
  /** The updater gets the latest transaction, and may run more than once. */
  updateTransaction(updater: (transaction: TransactionCommon) => TransactionCommon): void
  setSigned(isSigned: boolean): void
  onOperationBroadcasted(operation: Operation): void
  onTransactionError(error: Error): void
  onRetry(): void
  onConfirmationHandler: ((operation: Operation) => void) | undefined
  onFailHandler: ((error: Error) => void) | undefined
  closeModal(): void
}

export type SendStepProps = FlowStepProps<SendFlow>
