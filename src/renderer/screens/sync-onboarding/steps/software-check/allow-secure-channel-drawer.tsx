import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { FirmwareStepLayout } from '#renderer/screens/firmware/firmware-step-layout.tsx'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'

export function AllowSecureChannelDrawer({ deviceModelId }: { deviceModelId: DeviceModelId }) {
  const { t } = useTranslation()
  return (
    <FirmwareStepLayout>
      <DeviceBlocker />
      <DevicePrompt
        modelId={deviceModelId}
        action="allowManager"
        title={t('syncOnboarding.manual.softwareCheckAllowSecureChannelDrawer.title')}
      />
    </FirmwareStepLayout>
  )
}
