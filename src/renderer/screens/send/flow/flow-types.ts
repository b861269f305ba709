import type { ComponentType } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import type {
  SendSigningActions,
  SendSigningState,
} from '#renderer/screens/flow-frame/signing/use-send-signing-state.ts'
import type { SendFlowDescriptor } from './currency/send-flow-descriptor.ts'
import type { SendFlowStep, SendStepConfig } from './steps.ts'

/** What the flow is opened with. */
export type SendFlowInitParams = {
  account?: AccountLike | null | undefined
  parentAccount?: Account | null | undefined
  recipient?: string | undefined
  /** Only holds together with a recipient. */
  skipRecipientStep?: boolean | undefined
  /** In the smallest unit. */
  amount?: string | undefined
  memo?: string | undefined
  /** The user has just chosen the account in the asset drawer. */
  fromMAD?: boolean | undefined
  source?: string | undefined
}

export type SendMemo = { value: string; type?: string | null | undefined }

export type SendRecipient = {
  address: string
  /** The name that was resolved to the address. */
  ensName?: string | undefined
  contactId?: string | undefined
  /** Shown in place of the address. */
  displayLabel?: string | undefined
  /** Between balances of the account that pays. */
  isSelfTransfer?: boolean | undefined
  isOwnAccount?: boolean | undefined
  memo?: SendMemo | undefined
  /** What the payment link asked for. The user may have changed it since. */
  requestedAmount?: BigNumber | undefined
}

/**
 * What became of the payment. "failure" is one that the user chose (a refusal on the device): no
 * cause for alarm, and they may try again. "error" is any other.
 */
export type SendFlowStatus = 'idle' | 'success' | 'failure' | 'error'

export type SendFlowState = {
  account: {
    account: AccountLike | null | undefined
    parentAccount: Account | null | undefined
    currency: CryptoOrTokenCurrency | undefined
  }
  /** There is a transaction as soon as there is an account. */
  transaction: {
    transaction: TransactionCommon | null | undefined
    /** Of an earlier transaction while `bridgePending`: wait before you sign. */
    status: TransactionStatus
    bridgePending: boolean
    bridgeError: Error | null
  }
  recipient: SendRecipient | null
  operation: SendSigningState
  flowStatus: SendFlowStatus
}

/** What the header's address field shares with the recipient step, which does the searching. */
export type RecipientSearch = {
  /** As typed. */
  text: string
  /** The recipient step shows the camera in place of its content. */
  isScannerOpen: boolean
  /** The contact of whom the step lists the addresses; back leads to the contacts. */
  selectedContactId?: string | undefined
  /** The user has come back to add it: the cursor goes there. */
  isMemoWanted?: boolean
}

/** How the amount was entered. It outlasts the step, to which the user may come back. */
export type AmountEntry = {
  side: AmountSide
  typed?: { side: AmountSide; text: string; amount: BigNumber } | undefined
}
/** In the account's unit, or in the user's own currency. */
export type AmountSide = 'crypto' | 'fiat'

/** What `useSendFlowState` gives. */
export type SendFlowStateSlice = {
  state: SendFlowState
  /** What the account's currency offers. */
  uiConfig: SendFlowDescriptor
  recipientSearch: RecipientSearch
  amountEntry: AmountEntry
  isRecipientAddressComplete: boolean
  source: string | undefined
}

export type SendTransactionActions = {
  /** Replaces the recipient of the flow and of its transaction, with the memo. */
  setRecipient(recipient: SendRecipient): void
  /** The updater gets the latest transaction, and may run more than once. */
  updateTransaction(updater: (transaction: TransactionCommon) => TransactionCommon): void
}

/** What `useSendFlowActions` gives. All of it stays the same until there is another account. */
export type SendFlowActions = {
  transaction: SendTransactionActions
  operation: SendSigningActions
  close(): void
  /** Starts over with another account, once its family has loaded. */
  setAccountAndNavigate(account: AccountLike, parentAccount?: Account | null): Promise<void>
  setIsRecipientAddressComplete(isComplete: boolean): void
  resetRecipient(): void
  setRecipientSearch(changes: Partial<RecipientSearch>): void
  setAmountEntry(changes: Partial<AmountEntry>): void
}

/** The result steps show themselves once there is a result, and are gone with `onRetry`. */
export type ReachableStep = Exclude<SendFlowStep, 'CONFIRMATION' | 'PAY_SUCCESS'>

/** What `useSendFlowNavigation` gives. */
export type SendFlowNavigation = {
  currentStep: SendFlowStep
  currentStepConfig: SendStepConfig
  currentStepRenderer: ComponentType | undefined
  canGoBack: boolean
  navigation: {
    /** To a step that the user has passed, it is the way back there. */
    goToStep(step: ReachableStep): void
    /** On along the main road. A side step, such as custom fees, ends where it was opened. */
    goToNextStep(): void
    goToPreviousStep(): void
  }
}

/** The screen of each step: a `DialogBody` and, for its buttons, a `DialogFooter`. */
export type SendFlowStepRegistry = Partial<Record<SendFlowStep, ComponentType>>
