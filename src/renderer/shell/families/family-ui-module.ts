import type { UnknownAction } from '@reduxjs/toolkit'
import type { ReactNode } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoCurrency, Currency, ExplorerView, Unit } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import type { FamilyUiModule as PiecesOfDesign } from '#design/host/host-types.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

/** A component. As a method, it may ask for the family's own account and transaction. */
type Piece<Props> = { draw(props: Props): ReactNode }['draw']
type ByOperationType<Props> = Partial<Record<OperationType, Piece<Props>>>

type AccountProps = { account: AccountLike; parentAccount?: Account | null }
type TransactionProps = AccountProps & { transaction: TransactionCommon }
type OperationProps = { operation: Operation; type: OperationType; account: AccountLike }

/** The account may have forgotten the rest. */
export type ExplorerOperation = Pick<Operation, 'hash' | 'type' | 'extra'>

/** What the step of a dialog hands on to the family's fields: all that it has itself. */
export type StepFieldsProps = TransactionProps & {
  status: TransactionStatus
  onChange(transaction: TransactionCommon): void
  [more: string]: unknown
}
type ReceiveStepProps = AccountProps & { [more: string]: unknown }

/** Another place of the same account. Its texts are those under `newSendFlow.<translationKey>.`. */
export type SelfTransferTarget = {
  address: string
  translationKey: string
  isDestinationPublic: boolean
}

/** A button in the header of the account page. */
export type AccountHeaderAction = {
  /** The start of staking looks for "Stake". */
  key: string
  label: ReactNode
  icon: Piece<{ size?: number }>
  onClick(): void
  disabled?: boolean
  tooltip?: ReactNode
  /** Reported on click. */
  event?: string
  eventProperties?: Record<string, unknown>
  accountActionsTestId?: string
}

export type AccountCreation = {
  currency: CryptoCurrency
  /** Some may be on the chain already. */
  accounts: Account[]
  /** Gets all of them, as they are by then. */
  onCreated(accounts: Account[]): void
}

/**
 * The screen pieces of one coin family: what its `renderer/families/<family>/module.ts` exports as
 * `familyUiModule`. Shared screens draw their own where a piece is missing.
 */
export interface FamilyUiModule extends Pick<PiecesOfDesign, 'handlesEditTransaction'> {
  /** Drawn as long as the user has an account of the family; shows nothing. */
  AppEffects?: Piece<object>

  /**
   * For chains on which an account has to be opened first: the action that opens the dialog for it, or
   * nothing when the chain has all of them.
   */
  createAccounts?(o: AccountCreation): UnknownAction | undefined

  /** Below the button that adds what the user has chosen of the accounts found: another way to do it. */
  ScanFooter?: Piece<{ accounts: Account[]; onAdd(): void }>

  // Account page
  /** A hook. */
  accountHeaderManageActions?(
    o: AccountProps & { source?: string },
  ): AccountHeaderAction[] | null | undefined
  AccountBalanceSummaryFooter?: Piece<{
    account: AccountLike
    counterValue: Currency
    discreetMode: boolean
  }>
  /** Delegations, votes and the like, between the balance and the tokens. */
  AccountPageSection?: Piece<AccountProps>
  StakeBanner?: Piece<{ account: Account }>
  tokenList?: {
    /** The texts are those under `tokensList.<family>.`. */
    hasSpecificTokenWording?: boolean
    ReceiveButton?: Piece<{ account: AccountLike; onClick(): void }>
  }

  operationDetails?: PiecesOfDesign['operationDetails'] & {
    /** In lists, another amount than what the balance has changed by. It draws nothing until it knows. */
    amountCell?: ByOperationType<{
      operation: Operation
      account: AccountLike
      children(amount: BigNumber): ReactNode
    }>
    /** Shown in place of the operation's own amount. */
    getAmount?(operation: Operation): BigNumber
    splitAddress?: ByOperationType<{ value: string; color?: string }>
    OperationDetailsExtra?: Piece<OperationProps>
    OperationDetailsPostAccountSection?: Piece<OperationProps>
    OperationDetailsPostAlert?: Piece<OperationProps>
  }

  /** In place of the explorer's usual address for a transaction. */
  getTransactionExplorer?(
    view: ExplorerView | undefined,
    operation: ExplorerOperation,
  ): string | undefined

  // Send dialogs
  sendRecipientFields?: {
    component: Piece<StepFieldsProps>
    /** Errors under these names keep the user on the recipient step. */
    fields: string[]
  }
  sendRecipientCanNext?(status: TransactionStatus): boolean
  sendAmountFields?: { component: Piece<StepFieldsProps> }
  SendStepRecipientFromSelector?: Piece<StepFieldsProps>
  SendStepAboveRecipientInput?: Piece<StepFieldsProps>
  /** Where the account can move its own coins, such as to its private balance. */
  getSelfTransferTarget?(o: TransactionProps): SelfTransferTarget | undefined
  /** Whether it does so: the recipient is filled in, and not for the user to type. */
  isSelfTransfer?(transaction: TransactionCommon): boolean
  SendRecipientNotice?: Piece<{
    account: Account
    transaction: TransactionCommon
    onBlockedChange(isBlocked: boolean): void
  }>
  SendBalanceTypeSync?: Piece<AccountProps & { [more: string]: unknown }>
  StepSummaryRecipientValue?: Piece<TransactionProps>
  StepSummaryAdditionalRows?: Piece<TransactionProps>
  StepSummaryNetworkFeesRow?: Piece<{
    feeTooHigh?: Error
    feesUnit: Unit
    estimatedFees: BigNumber
    feesCurrency: Currency
  }>
  SendAmountFooterRow?: Piece<TransactionProps>
  /** In place of the estimated fees. */
  AccountFooter?: Piece<
    AccountProps & { status: TransactionStatus; bridgePending: boolean | undefined }
  >

  // Receive dialog
  receiveWarning?: { component?: Piece<ReceiveStepProps>; footer?: Piece<ReceiveStepProps> }
  StepReceiveFunds?: Piece<ReceiveStepProps>
  StepReceiveFundsPostAlert?: Piece<ReceiveStepProps>
  StepReceiveFundsDeviceAnimation?: Piece<ReceiveStepProps>
  /** The device only knows the key to it. */
  isAddressFromNetwork?: true

  /** While the device asks for a signature. */
  transactionConfirmFields?: {
    fieldComponents?: Record<
      string,
      Piece<TransactionProps & { field: DeviceTransactionField; status: TransactionStatus }>
    >
    warning?: Piece<TransactionProps & { status: TransactionStatus; recipientWording: string }>
    footer?: Piece<{ transaction: TransactionCommon; device: Device }>
  }
  message?: {
    getMessageProperties?(message: unknown): Promise<{ label: string; value: string | string[] }[]>
  }
}
