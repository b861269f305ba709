import { useEffect, useEffectEvent, useState } from 'react'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import { getDeviceMode } from '#device/firmware/device-restart.ts'
import type { FirmwareUpdateContext } from '#device/firmware/firmware-update.ts'
import { DeviceActionLoadingScreen } from '#renderer/shell/device-action/screens/prompts/device-action-loading-screen.tsx'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { FirmwareUpdateSuccessStep } from './firmware-update-success-step.tsx'
import { RestoreStep } from './restore/restore-step.tsx'
import {
  findNextRestoreStep,
  forgetUpdate,
  type KeptUpdate,
  keepUpdate,
  readKeptUpdate,
} from './unfinished-update.ts'
import { FirmwareDisclaimerStep } from './update/firmware-disclaimer-step.tsx'
import { ResetInstructionsStep } from './update/reset-instructions-step.tsx'
import { UpdateStep } from './update/update-step.tsx'

export type FirmwareStepId = 'disclaimer' | 'reset' | 'update' | 'restore'

export type FirmwareUpdateDrawerProps = {
  /** Null for a device in the middle of an update, whose next firmware the service names. */
  firmware: FirmwareUpdateContext | null
  deviceInfo: DeviceInfo
  device: Device
  deviceModelId: DeviceModelId
  /** See `ManagerActionResult`. */
  lastingId?: string | null
  /** The first step. */
  stepId: FirmwareStepId
  /** The update erases the keys of this device. */
  withResetStep: boolean
  withAppsToReinstall: boolean
  /** Names of the apps that the update removes. */
  installed: string[]
  /** The flow has ended. True: the apps of the device are to come back. */
  onDrawerClose(appsToBeReinstalled?: boolean): void
  /** From now on the device may change. */
  onUpdateStart?(): void
  /** Nothing has changed then: nobody has to wait for the device. */
  shouldReloadManagerOnCloseIfUpdateRefused?: boolean
  setFirmwareUpdateCompleted?(isCompleted: boolean): void
  finalStepSuccessButtonLabel?: string
  finalStepSuccessButtonOnClick?(): void
}

/** From the release notes to a device that has all back that it had before. */
export function FirmwareUpdateDrawer(props: FirmwareUpdateDrawerProps) {
  const { device, deviceInfo, deviceModelId, firmware, withResetStep } = props
  const [step, setStep] = useState(props.stepId)
  const [update, setUpdate] = useState(() => (isUnderWay(props) ? undefined : beginUpdate(props)))
  const [updatedDeviceInfo, setUpdatedDeviceInfo] = useState(deviceInfo)
  const goOn = useEffectEvent(async () => {
    const kept = await readKeptUpdate(deviceModelId, props.lastingId ?? null)
    setUpdate(kept ?? beginUpdate(props))
  })
  const isRead = update !== undefined
  useEffect(() => {
    if (!isRead) void goOn()
  }, [isRead])
  if (!update) return <DeviceActionLoadingScreen />

  const close = () => props.onDrawerClose()

  function startUpdate() {
    props.onUpdateStart?.()
    setStep('update')
  }
  async function change(before: KeptUpdate, changes: Partial<KeptUpdate>) {
    const changed = { ...before, ...changes, isPaused: false }
    setUpdate(changed)
    if (isComplete(deviceModelId, changed)) forgetUpdate(deviceModelId, changed.lastingId)
    else await keepUpdate(deviceModelId, changed)
  }

  if (step === 'disclaimer') {
    return (
      <FirmwareDisclaimerStep
        firmware={firmware}
        onContinue={() => (withResetStep ? setStep('reset') : startUpdate())}
      />
    )
  }
  if (step === 'reset') {
    return (
      <ResetInstructionsStep
        deviceModelId={deviceModelId}
        onCancel={close}
        onContinue={startUpdate}
      />
    )
  }
  if (step === 'update') {
    return (
      <UpdateStep
        device={device}
        deviceInfo={deviceInfo}
        firmware={firmware}
        apps={update.apps}
        onSaved={({ to, picture }) => change(update, { to, picture: picture || update.picture })}
        onUpdated={result => {
          setUpdatedDeviceInfo(result.updatedDeviceInfo)
          setStep('restore')
        }}
        onDrawerClose={close}
        shouldReloadManagerOnCloseIfUpdateRefused={props.shouldReloadManagerOnCloseIfUpdateRefused}
      />
    )
  }
  const restoreStep = findNextRestoreStep(deviceModelId, update)
  if (restoreStep) {
    return (
      <RestoreStep
        key={restoreStep}
        device={device}
        update={update}
        updatedDeviceInfo={updatedDeviceInfo}
        currentRestoreStep={restoreStep}
        onCompleted={done => {
          const completedRestoreSteps = [...update.completedRestoreSteps, done]
          // The database tries a disk that takes nothing again.
          change(update, { completedRestoreSteps }).catch(() => undefined)
        }}
        onDrawerClose={close}
      />
    )
  }
  return <FirmwareUpdateSuccessStep {...props} appsToBeReinstalled={update.apps.length > 0} />
}

/** A device that still runs its old system begins anew, whatever an earlier try has left. */
const isUnderWay = ({ stepId, deviceInfo }: FirmwareUpdateDrawerProps) =>
  stepId === 'restore' || getDeviceMode(deviceInfo) !== 'system'

function beginUpdate(props: FirmwareUpdateDrawerProps): KeptUpdate {
  return {
    lastingId: props.lastingId ?? null,
    deviceInfo: props.deviceInfo,
    to: '',
    apps: props.withAppsToReinstall ? props.installed : [],
    picture: '',
    completedRestoreSteps: [],
    isPaused: false,
  }
}

/** The apps come back after the drawer. */
const isComplete = (modelId: DeviceModelId, update: KeptUpdate) =>
  update.apps.length === 0 && !findNextRestoreStep(modelId, update)
