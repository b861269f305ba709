import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Refresh } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import type { ManagerActionResult } from '#renderer/shell/device-action/adapters/manager-action.ts'
import { openFirmwareUpdate } from '../firmware-update.ts'

type Props = Pick<ManagerActionResult, 'device' | 'deviceInfo'> & { onReset(): void }

/** The device waits for the second half of a firmware update. */
export function InterruptedUpdate({ device, deviceInfo, onReset }: Props) {
  const { t } = useTranslation()
  const request = {
    device,
    deviceInfo,
    deviceModelId: device.modelId,
    firmware: null,
    installed: [],
    onDrawerClose: onReset,
  }
  return (
    <MessagePage
      icon={Refresh}
      title={t('manager.interruptedUpdate.title')}
      description={t('manager.interruptedUpdate.description')}
    >
      {openFirmwareUpdate && (
        <ActionButton onClick={() => openFirmwareUpdate?.(request)}>
          {t('manager.interruptedUpdate.continue')}
        </ActionButton>
      )}
    </MessagePage>
  )
}
