import type { ComponentType } from 'react'
import type { Account } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import type { FlowStepProps } from '#design/older/steps/flow-stepper.tsx'
import type { SendFlow } from '#renderer/screens/classic-send/dialog/send-steps.ts'

/** What a staking dialog keeps, and hands to every step. `T` is the family's transaction. */
export type StakingFlow<T extends TransactionCommon = TransactionCommon> = Omit<
  SendFlow,
  'account' | 'transaction'
> & {
  account: Account
  transaction: T
  patch(fields: Partial<T>): void
  /** The step has nothing left to mend. */
  isReady: boolean
  /** What is not filled in yet, and no field complains about. */
  missing: Error | undefined
  /**
   * A field that refuses what the status accepts holds the step back, until it takes that back. An error
   * tells what is missing.
   */
  holdBack(reason: boolean | Error): void
  nextStepId: string
  /** Where "Try again" leads. */
  retryStepId: string
  /** The dialog's own text under this end of its key, or else the one that all dialogs share. */
  text(end: string, values?: Record<string, unknown>): string
  validatorName: string
  /** The page that the user came from. */
  source: string
  opensAccount: boolean
  /** "Cancel" stands beside "Continue". */
  hasCancel: boolean
  analytics: StakingAnalytics
}

export type StakingStepProps<T extends TransactionCommon = TransactionCommon> = FlowStepProps<
  StakingFlow<T>
>

export type StakingStep<T extends TransactionCommon = TransactionCommon> = {
  id: string
  /** Defined outside the dialog: with a new one each time, its fields would start over. */
  component: ComponentType<StakingStepProps<T>>
  /** In place of fees, "Cancel" and "Continue". */
  footer?: ComponentType<StakingStepProps<T>> | null
  /** The errors of the status that its fields show, and that earlier steps pass over. */
  fields?: readonly string[]
  /** The name of the family's own error while nobody is chosen; else "ValAddressRequired". */
  missingError?: string
  /** A side step, such as a long list. */
  excludeFromBreadcrumb?: boolean
  onBack?: (props: StakingStepProps<T>) => void
}

/** Each page is reported with the flow "stake". */
export type StakingAnalytics = {
  action: string
  currency: string
  /** The event of closing the dialog. */
  closed: string
  /** Then "staking_completed" is reported, too. */
  isStake?: boolean
  /** Categories: of the first page, of the last one, and of the last one after a failure. */
  start?: string
  result: string
  failure?: string
  /** The event of the last button; else "<result> Step 3 View OpD Clicked". */
  details?: string
}
