import { useEffect, useEffectEvent, useState } from 'react'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import {
  type FirmwareUpdateContext,
  type FirmwareUpdateResult,
  firmwareUpdateDeviceAction,
} from '#device/firmware/firmware-update.ts'
import { DeviceActionContent } from '#renderer/shell/device-action/screens/host/device-action-content.tsx'
import { chooseDeviceStep } from '#renderer/shell/device-action/screens/host/device-step.ts'
import { WaitingView } from '#renderer/shell/device-action/screens/prompts/waiting-view.tsx'
import { useKeepUnlocked } from '#renderer/shell/lock/keep-unlocked.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { appDataStorage } from '../app-data-storage.ts'
import { FirmwareStepLayout } from '../firmware-step-layout.tsx'
import { FirmwareUpdateErrorStep } from '../firmware-update-error-step.tsx'
import { FirmwareUpdateProgressView } from './firmware-update-progress-view.tsx'
import { useOfferedFirmware } from './use-offered-firmware.ts'

type Props = {
  device: Device
  deviceInfo: DeviceInfo
  firmware: FirmwareUpdateContext | null
  /** Names of the apps that come back afterwards. */
  apps: string[]
  /** Nothing is taken from the device before this settles. */
  onSaved(update: { to: string; picture: string }): Promise<void>
  onUpdated(result: FirmwareUpdateResult): void
  onDrawerClose(): void
  shouldReloadManagerOnCloseIfUpdateRefused?: boolean | undefined
}

/** From the old system to the new one, through the device's restarts. */
export function UpdateStep(props: Props) {
  const { firmware, error, retry } = useOfferedFirmware(props.firmware, props.deviceInfo)
  if (error) return <FirmwareUpdateErrorStep {...props} error={error} onRetry={retry} />
  return firmware ? <RunningUpdate {...props} firmware={firmware} /> : <WaitingView />
}

function RunningUpdate(props: Props & { firmware: FirmwareUpdateContext }) {
  const { device, deviceInfo, firmware, apps, onSaved, onUpdated } = props
  const [isRepeated, setRepeated] = useState(false)
  const status = firmwareUpdateDeviceAction.useHook(device, {
    firmware,
    appData: { apps, storage: appDataStorage },
    onSave: picture => onSaved({ to: firmware.final.name, picture }),
    waitsForUnlock: isRepeated,
  })
  const result = firmwareUpdateDeviceAction.mapResult(status)
  const finish = useEffectEvent(() => result && onUpdated(result))
  const isOver = result !== null
  useEffect(() => {
    if (isOver) finish()
  }, [isOver])

  const isAtWork = !status.error && chooseDeviceStep(status) === 'wait'
  useKeepUnlocked(isAtWork)

  if (status.error) {
    const retry = () => {
      setRepeated(true)
      status.onRetry()
    }
    return <FirmwareUpdateErrorStep {...props} error={status.error} onRetry={retry} />
  }
  return (
    <FirmwareStepLayout>
      {isAtWork ? (
        <FirmwareUpdateProgressView
          {...status}
          deviceModelId={device.modelId}
          deviceInfo={deviceInfo}
          firmware={firmware}
        />
      ) : (
        <DeviceActionContent status={status} payload={null} />
      )}
    </FirmwareStepLayout>
  )
}
