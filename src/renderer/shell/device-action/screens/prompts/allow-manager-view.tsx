import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { DevicePrompt } from './device-prompt.tsx'

type Props = { modelId: DeviceModelId; requestType?: 'manager' | 'rename' | undefined }

export function AllowManagerView({ modelId, requestType = 'manager' }: Props) {
  const { t } = useTranslation()
  const { productName } = getDeviceModel(modelId)
  return (
    <DevicePrompt
      modelId={modelId}
      action="allowManager"
      title={
        requestType === 'rename'
          ? t('DeviceAction.allowRenaming')
          : t('DeviceAction.allowManagerPermission', { productName })
      }
    />
  )
}
