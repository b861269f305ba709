import { useState } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import {
  type FlowStep,
  type FlowStepProps,
  FlowStepper,
} from '#design/older/steps/flow-stepper.tsx'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { ShareKeysStep } from './share-keys-step.tsx'

const NAME = 'MODAL_ALEO_VIEW_KEY'

type StepId = 'warning' | 'device'
type KeyFlow = { accounts: Account[]; close(): void }

/** Leads from the view keys on the device to private balances. */
export default function ViewKeyModal({ accounts }: { accounts: Account[] }) {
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
        accounts={accounts}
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
    footer: WarningFooter,
  },
  { id: 'device', component: ShareKeysStep, footer: CancelFooter },
]

function WarningStep({ accounts }: KeyFlow) {
  const { t } = useTranslation()
  const helpUrl = useLocalizedWebsiteUrl(getPageUrl('aleoViewKey'))
  return (
    <div className="flex flex-col gap-16" data-testid="view-key-warning-step">
      <TrackPage category="Aleo view key" currency="aleo" name="Step warning" />
      <p className="body-2 text-muted">
        {t('aleo.viewKey.description', { count: accounts.length })}{' '}
        {helpUrl && (
          <Link isExternal data-testid="learn-more-link" onClick={() => openURL(helpUrl)}>
            {t('common.learnMore')}
          </Link>
        )}
      </p>
      <Banner title={t('aleo.viewKey.safetyTitle')} description={t('aleo.viewKey.safety')} />
      <Banner
        appearance="warning"
        title={t('aleo.viewKey.serviceTitle')}
        description={t('aleo.viewKey.service')}
      />
    </div>
  )
}

function WarningFooter({ accounts, close, transitionTo }: FlowStepProps<KeyFlow>) {
  const { t } = useTranslation()
  return (
    <>
      <StepButton isSecondary onClick={close}>
        {t('common.cancel')}
      </StepButton>
      <StepButton data-testid="aleo-allow-view-key" onClick={() => transitionTo('device')}>
        {t('aleo.viewKey.allow', { count: accounts.length })}
      </StepButton>
    </>
  )
}

function CancelFooter({ accounts, close }: KeyFlow) {
  const { t } = useTranslation()
  return (
    <StepButton isSecondary onClick={close}>
      {t(accounts.length > 1 ? 'aleo.addAccount.stepViewKeyApprove.cancelAllBtn' : 'common.cancel')}
    </StepButton>
  )
}
