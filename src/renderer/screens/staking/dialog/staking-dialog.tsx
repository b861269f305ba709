import { Suspense, useState } from 'react'
import { Track, TrackPage } from '#core/analytics/track-components.tsx'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { SyncSkipUnderPriority } from '#core/sync/sync-components.tsx'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { Spinner } from '#design/older/motion/spinner.tsx'
import { type FlowStep, FlowStepper } from '#design/older/steps/flow-stepper.tsx'
import { useConstant } from '#design/older/text-pieces/use-constant.ts'
import { useSendDialog } from '#renderer/screens/classic-send/dialog/use-send-dialog.ts'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { closeModal, type ModalName } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { findValidatorName } from '../fields/delegations.ts'
import { ToldByDialog } from '../fields/list-state.tsx'
import { StakingDevice } from './staking-device.tsx'
import type { StakingAnalytics, StakingFlow, StakingStep } from './staking-flow.ts'
import { StakingFooter } from './staking-footer.tsx'
import { StakingResult } from './staking-result.tsx'
import { StakingResultFooter } from './staking-result-footer.tsx'

export type StakingDialogProps<T extends TransactionCommon = TransactionCommon> = {
  name: ModalName
  account: Account
  /** The page that the user came from. */
  source?: string | undefined
  analytics: StakingAnalytics
  /** Keys are `<texts>.title` and `<texts>.steps.<step>.title`; without one, `staking.…`. */
  texts: string
  /** What the bridge's new transaction begins with. */
  start: Partial<T>
  /** Before the device; without any, the dialog opens on it. */
  steps: readonly StakingStep<T>[]
  /** Without it, the name comes from the account's stakes, or the recipient stands for it. */
  getValidatorName?: (transaction: T) => string | undefined
  /** Where "Try again" leads; else to the last step that was filled in. */
  retryAt?: string
  /** The last button leads to the account, not to the operation. */
  opensAccount?: boolean
  /** Steps have a button "Cancel", too. */
  hasCancel?: boolean
  /** Takes the broadcast operation in place of the last step. The dialog is closed by then. */
  onDone?: (operation: Operation) => void
  /** In pixels, where lists need more room. */
  width?: number
}

/** In the order in which a step asks. */
function findMissing(errors: Error[], ownError = 'ValAddressRequired'): Error | undefined {
  // Families have assets and the like of their own to choose.
  const others = errors.map(({ name }) => name).filter(name => name.endsWith('Required'))
  const names = ['RecipientRequired', ownError, 'AmountRequired', ...others]
  const found = names.map(name => errors.find(error => isErrorNamed(error, name)))
  return found.find(error => error !== undefined)
}

/** Syncs of a lower priority would change the account under the user's hands. */
const SYNC_PRIORITY = 100

/** A dialog of one staking transaction: the family's own steps, the device and what came of it. */
export function StakingDialog<T extends TransactionCommon = TransactionCommon>(
  props: StakingDialogProps<T>,
) {
  const { name, steps, analytics, width = 550 } = props
  const dispatch = useAppDispatch()
  const [stepId, changeStepId] = useState(steps[0]?.id ?? 'connectDevice')
  const step = steps.find(({ id }) => id === stepId)
  const close = () => void dispatch(closeModal(name))
  return (
    <Modal
      name={name}
      centered
      width={width}
      preventBackdropClick={!step || step.footer === null}
      closesOnEscape={stepId === 'confirmation'}
      onClose={close}
    >
      <SyncSkipUnderPriority priority={SYNC_PRIORITY} />
      <Track onUnmount event={analytics.closed} />
      <Suspense fallback={<Spinner size={32} my={6} mx="auto" />}>
        <Stepper {...props} stepId={stepId} changeStepId={changeStepId} close={close} />
      </Suspense>
    </Modal>
  )
}

type StepperProps<T extends TransactionCommon> = StakingDialogProps<T> & {
  stepId: string
  changeStepId(stepId: string): void
  close(): void
}

function Stepper<T extends TransactionCommon>(props: StepperProps<T>) {
  const { name, account, texts, steps, analytics, stepId, changeStepId, close } = props
  const { t } = useTranslation()
  const bridge = useAccountBridge<T>(account)
  const begun = useConstant(() =>
    bridge.updateTransaction(bridge.createTransaction(account), props.start),
  )
  const index = steps.findIndex(({ id }) => id === stepId)
  const step = steps[index] // none on the device and at the end
  const later = steps.slice(index + 1)
  const isAgreed = !step || step.footer === null
  const flow = useSendDialog({
    params: { account, transaction: begun, onConfirmationHandler: props.onDone },
    modalName: name,
    isAgreed,
    onClose: close,
  })
  const transaction = (flow.transaction ?? begun) as T
  const text: StakingFlow['text'] = (end, values) =>
    t([`${texts}.${end}`, `staking.${end}`], { ...values })

  // The way back from the device, and from a failure, leads to the last step that was filled in.
  const [lastStepId, keepStepId] = useState(steps[0]?.id)
  if (step && !isAgreed && step.id !== lastStepId) keepStepId(step.id)

  const [heldBack, holdBack] = useState<boolean | Error>(false)
  const errors = Object.entries(flow.status.errors).filter(
    ([field]) => !later.some(({ fields }) => fields?.includes(field)),
  )
  const isShown = ([field, error]: [string, Error]) =>
    error !== flow.bridgeError &&
    (step?.fields?.includes(field) || isErrorNamed(error, 'AmountRequired', 'RecipientRequired'))
  const found = flow.bridgePending ? undefined : errors.find(error => !isShown(error))?.[1]
  // Some chains tell of a fee that cannot be paid in several places.
  const shownText = useErrorText(errors.find(isShown)?.[1])
  const problem = useErrorText(found) === shownText ? undefined : found

  // An amount's field shows the warnings by itself.
  const warning =
    step?.fields || flow.bridgePending ? undefined : Object.values(flow.status.warnings)[0]

  const allSteps: FlowStep<StakingFlow<T>>[] = [
    ...steps.map(step => ({ footer: StakingFooter, ...step })),
    {
      id: 'connectDevice',
      component: StakingDevice,
      // No way back once the device has signed: what is being sent must not be signed again.
      onBack:
        lastStepId && !flow.signed ? ({ transitionTo }) => transitionTo(lastStepId) : undefined,
    },
    { id: 'confirmation', component: StakingResult, footer: StakingResultFooter },
  ]
  const shownSteps = allSteps.filter(({ excludeFromBreadcrumb }) => !excludeFromBreadcrumb)
  return (
    <ToldByDialog value={{ problem, isWaiting: flow.bridgePending }}>
      <FlowStepper<StakingFlow<T>>
        {...flow}
        account={(flow.account ?? account) as Account}
        transaction={transaction}
        text={text}
        analytics={analytics}
        stepId={stepId}
        patch={fields =>
          flow.updateTransaction(latest => bridge.updateTransaction(latest as T, fields))
        }
        isReady={!flow.bridgePending && !heldBack && errors.length === 0}
        missing={
          heldBack instanceof Error
            ? heldBack
            : findMissing(
                errors.filter(isShown).map(([, error]) => error),
                step?.missingError,
              )
        }
        holdBack={holdBack}
        nextStepId={later.find(step => !step.excludeFromBreadcrumb)?.id ?? 'connectDevice'}
        retryStepId={props.retryAt ?? lastStepId ?? 'connectDevice'}
        // From the account as it was: what is taken back may be gone by the end.
        validatorName={
          props.getValidatorName?.(transaction) ||
          findValidatorName(account, transaction) ||
          transaction.recipient
        }
        source={props.source ?? 'Account Page'}
        opensAccount={props.opensAccount ?? false}
        hasCancel={props.hasCancel ?? false}
        title={text('title')}
        steps={allSteps.map(step => ({ ...step, label: text(`steps.${step.id}.title`) }))}
        onStepChange={({ id }) => changeStepId(id)}
        onClose={close}
        hideBreadcrumb={step?.excludeFromBreadcrumb}
        errorSteps={flow.error ? [shownSteps.length - 1] : undefined}
      >
        {step && step === steps[0] && analytics.start && (
          <TrackPage
            category={analytics.start}
            name="Step 1"
            flow="stake"
            action={analytics.action}
            currency={analytics.currency}
          />
        )}
        {step && problem && <ErrorBanner error={problem} mx={24} />}
        {step && warning && <ErrorBanner warning error={warning} mx={24} />}
      </FlowStepper>
    </ToldByDialog>
  )
}
