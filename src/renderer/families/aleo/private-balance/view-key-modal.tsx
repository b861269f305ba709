import { useRef, useState } from 'react'
import { createAleoResources } from '#coins/aleo/account.ts'
import { readViewKey } from '#coins/aleo/bridge/read-view-key.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { Spinner } from '#design/older/motion/spinner.tsx'
import { type FlowStep, FlowStepper } from '#design/older/steps/flow-stepper.tsx'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { connectAppAction } from '#device/connect-app/use-connect-app.ts'
import { chooseConnectAppExec } from '#renderer/shell/device-action/adapters/choose-executor.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { useWhenGone } from '#renderer/shell/modals/use-when-gone.ts'
import { updateAccountWithUpdater } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { usePrivateSync } from './use-private-sync.ts'

const NAME = 'MODAL_ALEO_VIEW_KEY'
const page = { category: 'Aleo view key', currency: 'aleo' }

type StepId = 'warning' | 'device'
type KeyFlow = { account: Account; close(): void }

/** Leads from the view key on the device to a private balance. */
export default function ViewKeyModal({ account }: { account: Account }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const [stepId, setStepId] = useState<StepId>('warning')
  const close = () => void dispatch(closeModal(NAME))
  return (
    <Modal
      name={NAME}
      centered
      width={550}
      onClose={close}
      preventBackdropClick={stepId === 'device'}
    >
      <FlowStepper<KeyFlow>
        account={account}
        close={close}
        title={t('aleo.viewKey.title')}
        steps={steps.map(step => ({ ...step, label: t(`aleo.viewKey.steps.${step.id}`) }))}
        stepId={stepId}
        onStepChange={({ id }) => setStepId(id as StepId)}
        onClose={close}
      />
    </Modal>
  )
}

const steps: (FlowStep<KeyFlow> & { id: StepId })[] = [
  {
    id: 'warning',
    component: WarningStep,
    footer: ({ transitionTo, close }) => (
      <WarningFooter onAllow={() => transitionTo('device')} onCancel={close} />
    ),
  },
  { id: 'device', component: DeviceStep },
]

function WarningStep() {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-16" data-testid="view-key-warning-step">
      <TrackPage {...page} name="Step warning" />
      <p className="body-2 text-muted">{t('aleo.viewKey.description')}</p>
      <Banner title={t('aleo.viewKey.safetyTitle')} description={t('aleo.viewKey.safety')} />
      <Banner
        appearance="warning"
        title={t('aleo.viewKey.serviceTitle')}
        description={t('aleo.viewKey.service')}
      />
    </div>
  )
}

function WarningFooter({ onAllow, onCancel }: { onAllow(): void; onCancel(): void }) {
  const { t } = useTranslation()
  return (
    <>
      <StepButton isSecondary onClick={onCancel}>
        {t('common.cancel')}
      </StepButton>
      <StepButton data-testid="aleo-allow-view-key" onClick={onAllow}>
        {t('aleo.viewKey.allow')}
      </StepButton>
    </>
  )
}

function DeviceStep({ account, close }: KeyFlow) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { start } = usePrivateSync(account)
  const [action] = useState(() => connectAppAction(chooseConnectAppExec()))
  const [state, setState] = useState<'open' | 'asking' | Error>('open')
  const isGone = useRef(false)
  useWhenGone(() => {
    isGone.current = true
  })

  async function readKey(deviceId: string) {
    setState('asking')
    try {
      const aleoResources = createAleoResources(await readViewKey(account, deviceId))
      // Who has closed the dialog shares nothing, though the device still asks.
      if (isGone.current) return
      dispatch(updateAccountWithUpdater(account.id, latest => ({ ...latest, aleoResources })))
      close()
      void start()
    } catch (error) {
      setState(toError(error))
    }
  }

  if (state instanceof Error) {
    return <ErrorDisplay error={state} withExportLogs onRetry={() => setState('open')} />
  }
  if (state === 'open') {
    return (
      <DeviceActionScreen
        action={action}
        request={{ account }}
        onResult={({ device }) => void readKey(device?.deviceId ?? '')}
      />
    )
  }
  return (
    <div className="flex flex-col items-center gap-16 py-32" role="status">
      <TrackPage {...page} name="Step device" />
      <Spinner size={32} />
      <p className="body-2 text-muted">{t('aleo.viewKey.asking')}</p>
    </div>
  )
}
