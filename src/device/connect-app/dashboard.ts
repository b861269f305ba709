import { from, ignoreElements, merge, take, tap, timer } from 'rxjs'
import { TransportStatusError } from '#core/errors/transport-status.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { type AppAndVersion, DASHBOARD_NAME, isDashboardName } from '../commands/app-and-version.ts'
import { type DeviceInfo, getAppAndVersion, getDeviceInfo } from '../device-access/os-requests.ts'
import type { DeviceStepTools } from './device-job.ts'
import { openApp } from './open-app.ts'
import { UNKNOWN_REQUEST } from './system-request.ts'

const UNRESPONSIVE_AFTER = 1000
const UNLOCK_POLLING_INTERVAL = 500

type UnlockOptions = { waitsForUnlock?: boolean }

/** Leaves the open app. Afterwards the device answers whatever only its own system knows. */
export async function reachDashboard(
  tools: DeviceStepTools,
  options?: UnlockOptions,
): Promise<DeviceInfo> {
  const running = await getRunningApp(tools, options)
  if (running && !isDashboardName(running.name)) {
    tools.emit({ type: 'appDetected' })
    await openApp(tools, DASHBOARD_NAME)
  }
  return getDeviceInfo(tools.transport)
}

/** Null means that only a bootloader or an installer runs. */
export async function getRunningApp(
  { transport, emit, follow }: DeviceStepTools,
  { waitsForUnlock = true }: UnlockOptions = {},
): Promise<AppAndVersion | null> {
  const silence = timer(UNRESPONSIVE_AFTER).pipe(
    tap(() => emit({ type: 'unresponsiveDevice' })),
    ignoreElements(),
  )
  while (true) {
    try {
      return await follow(merge(from(getAppAndVersion(transport)), silence).pipe(take(1)))
    } catch (error) {
      if (isUnknownRequest(error)) return null
      if (!waitsForUnlock || !isErrorNamed(error, 'LockedDeviceError')) throw error
      emit({ type: 'lockedDevice' })
      await follow(timer(UNLOCK_POLLING_INTERVAL))
    }
  }
}

function isUnknownRequest(error: unknown): boolean {
  return error instanceof TransportStatusError && UNKNOWN_REQUEST.includes(error.statusCode)
}
