import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/older/buttons/button.tsx'
import { UiAlert } from '#design/older/kit/elements/ui-alert.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'

type BridgeSunsetProps = { origin: string; appName: string }

/** Tells the user of an outside application that its way to the wallet is gone. */
export function BridgeSunsetModalBody(props: BridgeSunsetProps & { onClose(): void }) {
  const { origin, appName, onClose } = props
  const { t } = useTranslation()
  return (
    <>
      <TrackPage category="Modal" name="Bridge Sunset" origin={origin} appName={appName} />
      <ModalBody
        title={t('bridge.modalTitle')}
        onClose={onClose}
        render={() => (
          <UiAlert
            type="info"
            title={t('bridge.openHeader', { appName })}
            renderContent={() => (
              <UiAlert.BodyText>{t('bridge.openDescription', { appName })}</UiAlert.BodyText>
            )}
          />
        )}
        renderFooter={() => (
          <Button primary ml="auto" onClick={onClose}>
            {t('bridge.closeButton')}
          </Button>
        )}
      />
    </>
  )
}

export default function BridgeSunsetModal(props: BridgeSunsetProps) {
  return (
    <Modal
      name="MODAL_BRIDGE_SUNSET"
      centered
      render={({ onClose }) => <BridgeSunsetModalBody {...props} onClose={onClose} />}
    />
  )
}
