import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { removeCustomImage } from '#device/firmware/lock-screen-picture.ts'
import { DeviceActionContent } from '#renderer/shell/device-action/screens/host/device-action-content.tsx'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { devicePictureUpdated } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

type Props = { deviceModelId: DeviceModelId; onRemoved(): void }

/** Takes the picture off the device, whose user is asked first. */
export function RemovePicture({ deviceModelId, onRemoved }: Props) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const status = removeCustomImage.useHook(useAppSelector(getCurrentDevice), null)
  if (status.imageRemoveRequested) {
    return (
      <>
        <DeviceBlocker />
        <DevicePrompt
          modelId={deviceModelId}
          action="allowManager"
          title={t('removeCurrentPicture.confirm', {
            productName: getDeviceModel(deviceModelId).productName,
          })}
        />
      </>
    )
  }
  return (
    <DeviceActionContent
      status={status}
      payload={removeCustomImage.mapResult(status)}
      overridesPreferredDeviceModel={deviceModelId}
      onResult={() => {
        dispatch(devicePictureUpdated({ imageHash: '', imageSize: 0 }))
        onRemoved()
      }}
    />
  )
}
