import { useEffect, useEffectEvent, useMemo } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { getScreenSpecs, type LockScreenModelId } from '#core/device-models/lock-screen-specs.ts'
import { hexImageToPreview } from '#renderer/screens/custom-lock-screen/preview/hex-image-to-preview.ts'
import { CustomImageDeviceAction } from '#renderer/screens/custom-lock-screen/transfer/custom-image-device-action.tsx'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { FirmwareStepLayout } from '../firmware-step-layout.tsx'

type Props = {
  deviceModelId: LockScreenModelId
  /** Hexadecimal; empty when the device had none. */
  CLSBackup: string
  onDone(): void
  onError(error: Error): void
}

export function RestoreLockScreenStep(props: Props) {
  const { CLSBackup, onDone } = props
  const finish = useEffectEvent(onDone)
  useEffect(() => {
    if (!CLSBackup) finish()
  }, [CLSBackup])
  return CLSBackup && <RestoredPicture {...props} />
}

function RestoredPicture({ deviceModelId, CLSBackup, onDone, onError }: Props) {
  const device = useAppSelector(getCurrentDevice)
  const preview = useMemo(
    () => hexImageToPreview({ ...getScreenSpecs(deviceModelId), hexData: CLSBackup }),
    [deviceModelId, CLSBackup],
  )
  return (
    <FirmwareStepLayout>
      <TrackPage category="Allow lock screen picture restoration on the device" />
      <CustomImageDeviceAction
        restore
        device={device}
        deviceModelId={deviceModelId}
        hexImage={CLSBackup}
        source={preview.imageBase64DataUri}
        padImage={false}
        inlineRetry={false}
        onResult={onDone}
        onSkip={onDone}
        onError={onError}
      />
    </FirmwareStepLayout>
  )
}
