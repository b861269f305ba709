import { useEffect, useState } from 'react'
import { toError } from '#core/errors/typed-error.ts'
import { reachDashboard } from '../connect-app/dashboard.ts'
import { type DeviceStepEvent, type DeviceTarget, runDeviceJob } from '../connect-app/device-job.ts'
import type { DeviceInfo } from '../device-access/os-requests.ts'
import { getLatestFirmwareForDeviceInfo } from '../manager/manager-api.ts'
import type { FirmwareUpdate } from '../manager/manager-protocol.ts'

export type LatestFirmwareState = {
  status: 'idle' | 'ongoing' | 'available-firmware' | 'no-available-firmware' | 'error'
  deviceInfo: DeviceInfo | null
  firmwareUpdateContext: FirmwareUpdate | null
  lockedDevice: boolean
  error: Error | null
}

const idle: LatestFirmwareState = {
  status: 'idle',
  deviceInfo: null,
  firmwareUpdateContext: null,
  lockedDevice: false,
  error: null,
}

export function useGetLatestAvailableFirmware({
  deviceId,
  deviceName,
  isHookEnabled,
}: DeviceTarget & { isHookEnabled: boolean }): LatestFirmwareState {
  const [state, setState] = useState(idle)
  useEffect(() => {
    if (!isHookEnabled) return
    setState(idle)
    const search = findLatestFirmware({ deviceId, deviceName }).subscribe({
      next: event => setState(before => ({ ...before, ...changeOf(event) })),
      error: thrown => setState({ ...idle, status: 'error', error: toError(thrown) }),
    })
    return () => search.unsubscribe()
  }, [deviceId, deviceName, isHookEnabled])
  return state
}

type SearchEvent =
  | DeviceStepEvent
  | { type: 'device-info'; deviceInfo: DeviceInfo }
  | { type: 'latest-firmware'; update: FirmwareUpdate | null }

function findLatestFirmware(target: DeviceTarget) {
  return runDeviceJob<SearchEvent>(target, async tools => {
    const deviceInfo = await reachDashboard(tools)
    tools.emit({ type: 'device-info', deviceInfo })
    const update = await getLatestFirmwareForDeviceInfo(deviceInfo)
    tools.emit({ type: 'latest-firmware', update })
  })
}

function changeOf(event: SearchEvent): Partial<LatestFirmwareState> {
  if (event.type === 'device-info') {
    return { status: 'ongoing', deviceInfo: event.deviceInfo, lockedDevice: false }
  }
  if (event.type === 'latest-firmware') {
    const status = event.update ? 'available-firmware' : 'no-available-firmware'
    return { status, firmwareUpdateContext: event.update }
  }
  return { lockedDevice: event.type === 'lockedDevice' }
}
