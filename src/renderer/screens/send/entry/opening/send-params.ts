import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'

/** What a transfer starts with. */
export type SendParams = {
  account?: AccountLike | null | undefined
  parentAccount?: Account | null | undefined
  recipient?: string | undefined
  /** In the smallest unit. */
  amount?: BigNumber | undefined
  /** Without it, an exchange may credit somebody else. */
  memo?: string | undefined
  /** Only holds together with a recipient. */
  skipRecipientStep?: boolean | undefined
  startWithWarning?: boolean | undefined
  /** One that a family has prepared. It holds over the recipient and the amount. */
  transaction?: TransactionCommon | undefined
  /** Steps from which there is no way back. */
  disableBacks?: readonly string[] | undefined
  /** Takes the broadcast operation in place of the last step. The dialog is closed by then. */
  onConfirmationHandler?: ((operation: Operation) => void) | undefined
  /** The same for a failure. */
  onFailHandler?: ((error: Error) => void) | undefined
}
