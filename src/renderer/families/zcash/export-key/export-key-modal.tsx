import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { type FlowStep, FlowStepper } from '#design/older/steps/flow-stepper.tsx'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { StepContinueButton } from '#renderer/screens/flow-frame/step-continue-button.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { BirthdayStep, ConfirmationStep, DeviceStep, KeyStep } from './export-key-steps.tsx'
import { type ExportStepId, type KeyExport, useKeyExport } from './use-key-export.ts'

/** Leads from the viewing key on the device to a private balance. */
export default function ExportKeyModal({ account }: { account: Account }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const close = () => void dispatch(closeModal('MODAL_ZCASH_EXPORT_KEY'))
  const keyExport = useKeyExport(account, close)
  const { stepId, goTo } = keyExport
  return (
    <Modal
      name="MODAL_ZCASH_EXPORT_KEY"
      centered
      width={550}
      onClose={close}
      preventBackdropClick={stepId === 'device' || stepId === 'confirmation'}
    >
      <FlowStepper<ExportFlow>
        account={account}
        keyExport={keyExport}
        title={t('zcash.exportKey.title')}
        steps={steps.map(step => ({ ...step, label: t(`zcash.exportKey.steps.${step.id}`) }))}
        stepId={stepId}
        onStepChange={({ id }) => goTo(id as ExportStepId)}
        onClose={close}
      />
    </Modal>
  )
}

export type ExportFlow = { account: Account; keyExport: KeyExport }

const steps: (FlowStep<ExportFlow> & { id: ExportStepId })[] = [
  {
    id: 'birthday',
    component: BirthdayStep,
    footer: ({ keyExport, transitionTo }) => (
      <StepContinueButton
        id="export-key-continue-button"
        disabled={!keyExport.isBirthdayValid}
        onClick={() => transitionTo('ufvk')}
      />
    ),
  },
  {
    id: 'ufvk',
    component: KeyStep,
    footer: ({ transitionTo }) => (
      <StepContinueButton id="export-key-continue-button" onClick={() => transitionTo('device')} />
    ),
    onBack: ({ transitionTo }) => transitionTo('birthday'),
  },
  { id: 'device', component: DeviceStep },
  {
    id: 'confirmation',
    component: ConfirmationStep,
    footer: ({ keyExport }) => <ConfirmationFooter {...keyExport} />,
  },
]

function ConfirmationFooter({ enable }: KeyExport) {
  const { t } = useTranslation()
  return (
    <>
      <StepButton isSecondary data-testid="zcash-enable-later" onClick={() => enable(false)}>
        {t('zcash.exportKey.later')}
      </StepButton>
      <StepButton data-testid="zcash-enable-now" onClick={() => enable(true)}>
        {t('zcash.exportKey.startNow')}
      </StepButton>
    </>
  )
}
