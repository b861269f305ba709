import { useState } from 'react'
import { isCustomLockScreenSupported } from '#core/device-models/lock-screen-specs.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { FirmwareUpdateErrorStep } from '../firmware-update-error-step.tsx'
import type { KeptUpdate, RestoreStepId } from '../unfinished-update.ts'
import { RestoreLanguageStep } from './restore-language-step.tsx'
import { RestoreLockScreenStep } from './restore-lock-screen-step.tsx'

type Props = {
  device: Device
  update: KeptUpdate
  updatedDeviceInfo: DeviceInfo
  currentRestoreStep: RestoreStepId
  onCompleted(step: RestoreStepId): void
  onDrawerClose(): void
}

/** Gives the device back what the update has taken, one thing after the other. */
export function RestoreStep(props: Props) {
  const { device, update, updatedDeviceInfo, currentRestoreStep, onCompleted } = props
  const { modelId } = device
  const [error, setError] = useState<Error | null>(null)
  // Whoever tries again is not asked again.
  const [confirmedPrompt, setConfirmedPrompt] = useState(false)
  const complete = () => {
    setError(null)
    onCompleted(currentRestoreStep)
  }
  if (error) {
    return (
      <FirmwareUpdateErrorStep
        {...props}
        error={error}
        onSkip={complete}
        onRetry={() => setError(null)}
      />
    )
  }
  const reports = { onDone: complete, onError: setError }
  if (currentRestoreStep === 'CLS' && isCustomLockScreenSupported(modelId)) {
    return <RestoreLockScreenStep {...reports} deviceModelId={modelId} CLSBackup={update.picture} />
  }
  return (
    <RestoreLanguageStep
      {...reports}
      deviceModelId={modelId}
      deviceInfo={update.deviceInfo}
      updatedDeviceInfo={updatedDeviceInfo}
      confirmedPrompt={confirmedPrompt}
      onConfirm={() => setConfirmedPrompt(true)}
    />
  )
}
