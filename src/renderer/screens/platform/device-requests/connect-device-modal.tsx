import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ModalBody } from '#design/components/modal/modal-body.tsx'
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
  onResult?(result: ConnectAppResult): void
  onCancel?(reason: Error | string): void
}

/** Gets an app, or the device's own screen, open for an embedded app. */
export default function ConnectDeviceModal(props: ConnectDeviceRequest) {
  const { allowNonOnboardedDevice = false, onResult, onCancel, ...request } = props
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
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

  return (
    <Modal name="MODAL_CONNECT_DEVICE" centered preventBackdropClick onClose={leave}>
      <ModalBody
        title={t('common.connectDevice')}
        onClose={leave}
        render={() => (
          <DeviceActionScreen
            action={action}
            request={{ ...request, appName: request.appName ?? DASHBOARD_NAME }}
            onResult={finish}
          />
        )}
      />
    </Modal>
  )
}
