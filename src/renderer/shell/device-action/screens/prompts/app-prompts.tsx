import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { DevicePrompt } from './device-prompt.tsx'

type Props = { modelId: DeviceModelId }

export function OpenAppView({ modelId, appName }: Props & { appName: string }) {
  const { t } = useTranslation()
  return (
    <DevicePrompt
      modelId={modelId}
      action="openApp"
      title={t('DeviceAction.openApp', { appName })}
      description={t('DeviceAction.openAppDescription')}
    />
  )
}

export function QuitAppView({ modelId }: Props) {
  const { t } = useTranslation()
  return (
    <DevicePrompt
      modelId={modelId}
      action="quitApp"
      title={t('DeviceAction.quitApp')}
      description={t('DeviceAction.quitAppDescription')}
    />
  )
}

/** For questions that the device explains itself. */
export function ContinueOnDeviceView({ modelId }: Props) {
  const { t } = useTranslation()
  return (
    <DevicePrompt
      modelId={modelId}
      action="continue"
      title={t('DeviceAction.continueOnDevice')}
      description={t('DeviceAction.continueOnDeviceDescription')}
    />
  )
}
