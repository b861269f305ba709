import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Text } from '#design/older/layout/text.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { DASHBOARD_NAME } from '#device/commands/app-and-version.ts'
import type { AppRequest } from '#device/connect-app/app-request.ts'
import { type ConnectAppResult, connectAppAction } from '#device/connect-app/use-connect-app.ts'
import { chooseConnectAppExec } from '#renderer/shell/device-action/adapters/choose-executor.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

export type ConnectDeviceRequest = Pick<
  AppRequest,
  'appName' | 'requireLatestFirmware' | 'allowPartialDependencies' | 'skipAppInstallIfNotFound'
> & {
  allowNonOnboardedDevice?: boolean
  /** The embedded app will speak with the device by itself. One that is plugged in is no consent yet. */
  needsConsent?: boolean
  onResult?(result: ConnectAppResult): void
  onCancel?(reason: Error | string): void
}

/** Gets an app, or the device's own screen, open for an embedded app. */
export default function ConnectDeviceModal(props: ConnectDeviceRequest) {
  const { allowNonOnboardedDevice = false, needsConsent, onResult, onCancel, ...request } = props
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const [isAllowed, setAllowed] = useState(!needsConsent)
  const [action] = useState(() =>
    connectAppAction(chooseConnectAppExec({ allowNonOnboardedDevice })),
  )
  const close = () => void dispatch(closeModal('MODAL_CONNECT_DEVICE'))

  function finish(result: ConnectAppResult) {
    onResult?.(result)
    close()
  }

  function leave() {
    onCancel?.('Interrupted by user')
    close()
  }

  const header = { title: t('common.connectDevice'), onClose: leave }
  return (
    <Modal name="MODAL_CONNECT_DEVICE" centered preventBackdropClick onClose={leave}>
      {isAllowed ? (
        <ModalBody
          {...header}
          render={() => (
            <DeviceActionScreen
              action={action}
              request={{ ...request, appName: request.appName ?? DASHBOARD_NAME }}
              onResult={finish}
            />
          )}
        />
      ) : (
        <ConsentBody {...header} onAllow={() => setAllowed(true)} />
      )}
    </Modal>
  )
}

type ConsentProps = { title: string; onClose(): void; onAllow(): void }

function ConsentBody({ onAllow, ...header }: ConsentProps) {
  const { t } = useTranslation()
  return (
    <ModalBody
      {...header}
      render={() => (
        <Text as="p" ff="Inter|Regular" fontSize={4} color="neutral.c80" textAlign="center">
          {t('platform.device.consent')}
        </Text>
      )}
      renderFooter={() => (
        <>
          <StepButton isSecondary onClick={header.onClose}>
            {t('common.cancel')}
          </StepButton>
          <StepButton onClick={onAllow}>{t('common.continue')}</StepButton>
        </>
      )}
    />
  )
}
