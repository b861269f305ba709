import type { Account, AccountLike } from '#core/model/account.ts'
import type { MessageToSign } from '#core/model/coin-module-descriptor.ts'
import type { SignedOperation } from '#core/model/sign-events.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import type { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

type DeviceApps = {
  /** The device app that signs, where it is not the one of the account. */
  useApp?: string | undefined
  /** Names of the device apps that it needs. */
  dependencies?: readonly string[] | undefined
}

/** Whoever asks for a signature gets one answer. */
export type SignMessageRequest = DeviceApps & {
  account: Account
  message: MessageToSign
  onConfirmationHandler(signature: string): void
  onFailHandler(error: Error): void
  /** The user left without an answer. */
  onClose(): void
}

type SignPayment<Transaction> = DeviceApps & {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: Transaction
  /** The embedded app that asks for it. */
  manifestId?: string | undefined
  manifestName?: string | undefined
  location?: AnalyticsFlowLocation | undefined
  onResult(signedOperation: SignedOperation): void
  onCancel(reason: Error): void
}

export type SignTransactionRequest = SignPayment<TransactionCommon> & {
  /** Where it opens: "amount" lets the user choose the fee first. */
  stepId?: 'amount' | 'summary' | undefined
}
/** The transaction is in the raw form of its chain. */
export type SignRawTransactionRequest = SignPayment<string> & { broadcast?: boolean | undefined }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_SIGN_MESSAGE: SignMessageRequest
    MODAL_SIGN_RAW_TRANSACTION: SignRawTransactionRequest
    MODAL_SIGN_TRANSACTION: SignTransactionRequest
  }
}

export const modals = {
  MODAL_SIGN_MESSAGE: () => import('./message/sign-message-modal.tsx'),
  MODAL_SIGN_RAW_TRANSACTION: () => import('./transaction/sign-raw-transaction-modal.tsx'),
  MODAL_SIGN_TRANSACTION: () => import('./transaction/sign-transaction-modal.tsx'),
} satisfies ModalEntries
