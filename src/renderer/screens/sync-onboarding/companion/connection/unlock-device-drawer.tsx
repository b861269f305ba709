import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { FirmwareStepLayout } from '#renderer/screens/firmware/firmware-step-layout.tsx'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'

export function UnlockDeviceDrawer({ deviceModelId }: { deviceModelId: DeviceModelId }) {
  const { t } = useTranslation()
  return (
    <FirmwareStepLayout>
      <DevicePrompt
        modelId={deviceModelId}
        action="enterPinCode"
        title={t('DeviceAction.unlockDevice')}
      />
    </FirmwareStepLayout>
  )
}
