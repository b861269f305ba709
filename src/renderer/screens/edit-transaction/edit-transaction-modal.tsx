import { type ComponentType, Suspense, useMemo, useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { defineError } from '#core/errors/typed-error.ts'
import type { EditType } from '#core/model/account-bridge.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { SyncSkipUnderPriority } from '#core/sync/sync-components.tsx'
import { Spinner } from '#design/older/motion/spinner.tsx'
import { type FlowStep, FlowStepper } from '#design/older/steps/flow-stepper.tsx'
import { SendConfirmationFooter } from '#renderer/screens/classic-send/confirmation/send-confirmation-footer.tsx'
import { SendDeviceStep } from '#renderer/screens/classic-send/device/send-device-step.tsx'
import { useSendDialog } from '#renderer/screens/classic-send/dialog/use-send-dialog.ts'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { closeModal, type ModalName } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { EditConfirmationStep } from './confirmation/edit-confirmation-step.tsx'
import type { EditFlow, EditStepProps, EditTransactionParams } from './edit-flow.ts'
import { EditTransactionFeesFooter, EditTransactionSummaryFooter } from './edit-footers.tsx'
import { EditSummaryStep } from './edit-summary-step.tsx'
import { getEditTransactionTitleKey } from './edit-transaction-title.ts'
import { EditMethodFooter } from './method/edit-method-footer.tsx'
import { EditMethodStep } from './method/edit-method-step.tsx'
import { usePendingTransaction } from './use-pending-transaction.ts'

export type EditTransactionModalProps = Pick<
  EditTransactionParams,
  'account' | 'parentAccount' | 'transactionHash'
> & {
  /** Of the family. */
  modalName: ModalName
  /** The pending transaction; the same object each time. */
  transactionToUpdate: TransactionCommon
  /** The family's fee fields, in an `EditTransactionFeesStep`. The same component each time. */
  FeesStep: ComponentType<EditStepProps>
}

/** Speeds up or takes back a payment that waits. */
export function EditTransactionModal(props: EditTransactionModalProps) {
  const { modalName } = props
  const dispatch = useAppDispatch()
  const close = () => void dispatch(closeModal(modalName))
  return (
    <Modal name={modalName} centered preventBackdropClick onClose={close}>
      <Suspense fallback={<Spinner size={32} my={6} mx="auto" />}>
        <EditStepper {...props} onClose={close} />
      </Suspense>
    </Modal>
  )
}

function EditStepper(props: EditTransactionModalProps & { onClose(): void }) {
  const { account, parentAccount, transactionHash: hash, transactionToUpdate } = props
  const { modalName, FeesStep, onClose } = props
  const { t } = useTranslation()
  const [stepId, changeStepId] = useState('method')
  const [editType, setEditType] = useState<EditType>()
  const [isApplying, setApplying] = useState(false)
  const isAgreed = stepId === 'device' || stepId === 'confirmation'
  const flow = useSendDialog({
    params: { account, parentAccount, transaction: transactionToUpdate },
    modalName,
    isAgreed,
    onClose,
  })
  const bridge = useAccountBridge(account, parentAccount)
  const mainAccount = getMainAccount(account, parentAccount)
  const pending = usePendingTransaction({ bridge, mainAccount, hash, transactionToUpdate })
  const isUnderpriced =
    ['fees', 'summary'].includes(stepId) &&
    !flow.bridgePending &&
    bridge.isStrategyDisabled({
      mainAccount,
      transaction: transactionToUpdate,
      feeData: flow.transaction,
    })
  const steps = useMemo(() => listSteps(FeesStep, t), [FeesStep, t])
  return (
    <FlowStepper<EditFlow>
      {...flow}
      {...pending}
      status={isUnderpriced ? addUnderpriced(flow.status) : flow.status}
      transactionToUpdate={transactionToUpdate}
      editType={editType}
      setEditType={setEditType}
      isApplying={isApplying}
      setApplying={setApplying}
      title={t(getEditTransactionTitleKey(stepId, editType))}
      steps={steps}
      stepId={stepId}
      errorSteps={flow.error ? [3] : undefined}
      onStepChange={({ id }) => changeStepId(id)}
      onClose={onClose}
    >
      <SyncSkipUnderPriority priority={100} />
    </FlowStepper>
  )
}

const ReplacementTransactionUnderpriced = defineError('ReplacementTransactionUnderpriced')

const addUnderpriced = ({ errors, ...status }: TransactionStatus): TransactionStatus => ({
  ...status,
  errors: {
    ...errors,
    replacementTransactionUnderpriced: new ReplacementTransactionUnderpriced(),
  },
})

function listSteps(FeesStep: ComponentType<EditStepProps>, t: EditFlow['t']): FlowStep<EditFlow>[] {
  const steps: FlowStep<EditFlow>[] = [
    { id: 'method', component: EditMethodStep, footer: EditMethodFooter },
    {
      id: 'fees',
      excludeFromBreadcrumb: true,
      component: FeesStep,
      footer: EditTransactionFeesFooter,
      onBack: ({ transitionTo }) => transitionTo('summary'),
    },
    {
      id: 'summary',
      component: EditSummaryStep,
      footer: EditTransactionSummaryFooter,
      onBack: ({ transitionTo }) => transitionTo('method'),
    },
    { id: 'device', component: SendDeviceStep },
    { id: 'confirmation', component: EditConfirmationStep, footer: SendConfirmationFooter },
  ]
  return steps.map(step => ({ ...step, label: t(`operation.edit.steps.${step.id}`) }))
}
