import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { getDeviceProductName } from '#renderer/shell/device-action/device-looks.ts'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'

type Props = { modelId: DeviceModelId; isDeviceBlocker?: boolean }

export function DeviceInteractionView({ modelId, isDeviceBlocker = false }: Props) {
  const { t } = useTranslation()
  return (
    <>
      {isDeviceBlocker && <DeviceBlocker />}
      <DevicePrompt
        modelId={modelId}
        action="openApp"
        title={t('walletSync.deviceAction.title', { wording: getDeviceProductName(modelId) })}
        description={t('walletSync.deviceAction.description')}
      />
    </>
  )
}
