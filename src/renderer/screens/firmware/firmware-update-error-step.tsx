import { useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { isDisconnectError } from '#device/device-access/transport-errors.ts'
import { DeviceActionErrorScreen } from '#renderer/shell/device-action/screens/errors/device-action-error-screen.tsx'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'
import { type Device, getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { FirmwareStepLayout } from './firmware-step-layout.tsx'

type Props = {
  error: Error
  device: Device
  /** Goes on from the state in which the device is now. */
  onRetry(): void
  onDrawerClose(): void
  /** What failed can be left out. */
  onSkip?: (() => void) | undefined
  shouldReloadManagerOnCloseIfUpdateRefused?: boolean | undefined
}

/** By the user, before anything has changed. */
const stopped = ['UserRefusedFirmwareUpdate', 'LockedDeviceError']

/** Every failure has a way on: a device must not be left half-updated. */
export function FirmwareUpdateErrorStep(props: Props) {
  const { error, device, onRetry, onDrawerClose, onSkip } = props
  const { t } = useTranslation()
  const navigate = useNavigate()
  const isLost = isDeviceLost(error)
  const isStopped = stopped.includes(error.name)
  const isRefused = error.name === 'UserRefusedFirmwareUpdate'
  const skip = onSkip && { cancelLabel: t('manager.firmware.skipRestore'), onCancel: onSkip }
  const close = {
    cancelLabel: t(isStopped ? 'manager.firmware.cancelUpdate' : 'common.close'),
    onCancel: () => {
      onDrawerClose()
      if (isRefused && props.shouldReloadManagerOnCloseIfUpdateRefused)
        void navigate('/manager/reload')
    },
  }
  return (
    <FirmwareStepLayout
      {...(skip ?? close)}
      continueLabel={t(isStopped ? 'manager.firmware.restartUpdate' : 'common.retry')}
      onContinue={onRetry}
    >
      {isLost ? (
        <LostDevice device={device} onReturn={onRetry} />
      ) : (
        <DeviceActionErrorScreen
          error={error}
          device={device}
          warning={isRefused}
          withExportLogs={!isStopped && !error.name.includes('Refused')}
        />
      )}
    </FirmwareStepLayout>
  )
}

const isDeviceLost = (error: unknown): boolean =>
  isDisconnectError(error) || isErrorNamed(error, 'CantOpenDevice')

/** Goes on by itself when the device comes back. */
function LostDevice({ device, onReturn }: { device: Device; onReturn(): void }) {
  const { t } = useTranslation()
  const current = useAppSelector(getCurrentDevice)
  const [lost] = useState(current)
  const hasReturned = current !== null && current !== lost
  const goOn = useEffectEvent(onReturn)
  useEffect(() => {
    if (hasReturned) goOn()
  }, [hasReturned])
  return (
    <DevicePrompt
      modelId={device.modelId}
      action="plugAndPinCode"
      title={t('manager.firmware.plugIn')}
      description={t('manager.firmware.plugInDescription')}
    />
  )
}
