import type { Account, AccountLike } from '#core/model/account.ts'
import type { EditType } from '#core/model/account-bridge.ts'
import type { TransactionCommon, TransactionCommonRaw } from '#core/model/transaction.ts'
import type { FlowStepProps } from '#design/older/steps/flow-stepper.tsx'
import type { SendFlow } from '#renderer/screens/classic-send/dialog/send-steps.ts'

/** What the modals of the families are opened with. */
export type EditTransactionParams = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  /** The pending transaction, as it is stored. */
  transactionRaw: TransactionCommonRaw
  transactionHash: string
}

/** What can still be done about the pending transaction. */
export type EditPermissions = {
  haveFundToSpeedup: boolean
  haveFundToCancel: boolean
  /** Those that the account sent before it are confirmed. */
  isOldestEditableOperation: boolean
}

export type EditFlow = SendFlow & {
  transactionToUpdate: TransactionCommon
  /** Undefined until it is known. */
  permissions: EditPermissions | undefined
  /** The pending transaction is in a block: nothing takes its place any more. */
  transactionHasBeenValidated: boolean
  editType: EditType | undefined
  setEditType(editType: EditType): void
  /** The choice is being made into a transaction. */
  isApplying: boolean
  setApplying(isApplying: boolean): void
}

export type EditStepProps = FlowStepProps<EditFlow>
