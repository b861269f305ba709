import { isPublicKey } from '#coins/concordium/address.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { VerticalTimeline } from '#design/older/steps/vertical-timeline.tsx'
import type { AccountCreation } from '#renderer/shell/families/family-ui-module.ts'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { IdentityAppLink, SignStep } from './creation-steps.tsx'
import { type CreationStep, useAccountCreation } from './use-account-creation.ts'

const NAME = 'MODAL_CONCORDIUM_ONBOARD_ACCOUNT'

/** Leads from a key of the device to an account on the chain. */
export default function CreateAccountModal({ accounts, onCreated }: AccountCreation) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const close = () => void dispatch(closeModal(NAME))
  const account = accounts.find(({ freshAddress }) => isPublicKey(freshAddress))

  function finish(opened: Account) {
    close()
    onCreated(accounts.map(one => (one.id === opened.id ? opened : one)))
  }

  return (
    <Modal name={NAME} centered width={550} onClose={close} preventBackdropClick>
      <ModalBody
        title={t('concordium.createAccount.title')}
        onClose={close}
        render={() => account && <Creation account={account} onOpened={finish} />}
      />
    </Modal>
  )
}

const order: CreationStep['id'][] = ['pair', 'confirm', 'sign', 'open']

function Creation({ account, onOpened }: { account: Account; onOpened(account: Account): void }) {
  const { t } = useTranslation()
  const { step, error, sign, retry } = useAccountCreation(account, onOpened)
  const current = order.indexOf(step.id)
  const page = { category: 'Create Concordium account', currency: account.currency.id }
  if (error) {
    return (
      <>
        <TrackPage {...page} name="Step error" />
        <ErrorDisplay error={error} withExportLogs onRetry={retry} />
      </>
    )
  }

  const bodies: Record<CreationStep['id'], () => React.ReactNode> = {
    pair: () => <IdentityAppLink uri={step.id === 'pair' ? step.uri : undefined} />,
    confirm: () => <p className="body-2">{t('concordium.createAccount.confirm.text')}</p>,
    sign: () => (
      <SignStep
        currency={account.currency}
        isAsking={step.id === 'sign' && !!step.isAsking}
        onConnect={sign}
      />
    ),
    open: () => <p className="body-2">{t('concordium.createAccount.open.text')}</p>,
  }
  return (
    <div className="flex flex-col gap-24">
      <TrackPage {...page} name={`Step ${step.id}`} />
      <p className="body-2 text-muted">{t('concordium.createAccount.description')}</p>
      <VerticalTimeline
        steps={order.map((id, index) => ({
          key: id,
          status: index < current ? 'completed' : index === current ? 'active' : 'inactive',
          title: t(`concordium.createAccount.${id}.title`),
          hasLoader: id === 'confirm' || id === 'open',
          renderBody: bodies[id],
        }))}
      />
    </div>
  )
}
