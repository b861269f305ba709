import { delay } from '#core/async/retry.ts'
import {
  DASHBOARD_NAME,
  getAppAndVersionCommand,
  isDashboardName,
} from '../commands/app-and-version.ts'
import type { CommandResult } from '../commands/command.ts'
import { DeviceLockedError, UnexpectedExchangeError } from '../commands/command-errors.ts'
import { closeAppCommand, openAppCommand } from '../commands/os-commands.ts'
import type { ActionTools } from './create-device-action.ts'
import { UserInteractionRequired } from './device-action.ts'

const UNLOCK_TIMEOUT = 15_000
const APP_START_TIMEOUT = 10_000
const POLLING_INTERVAL = 300

type Tools = Pick<ActionTools, 'device' | 'report'>

/**
 * A step of actions: the app is open afterwards, and the device unlocked. The system's own name asks
 * for the dashboard. The user has to agree to another app than the open one.
 */
export async function openApp(
  { device, report }: Tools,
  appName: string,
  { unlockTimeout = UNLOCK_TIMEOUT } = {},
): Promise<CommandResult<void>> {
  const running = await whenUnlocked(report, unlockTimeout, () =>
    device.sendCommand(getAppAndVersionCommand),
  )
  if ('error' in running) return running
  if (isSameApp(running.data.name, appName)) return { data: undefined }

  if (!isDashboardName(running.data.name)) {
    const closed = await device.sendCommand(closeAppCommand)
    if ('error' in closed) return closed
    const atDashboard = await waitForApp(device, DASHBOARD_NAME)
    if ('error' in atDashboard || isDashboardName(appName)) return atDashboard
  }

  report({ requiredUserInteraction: UserInteractionRequired.ConfirmOpenApp })
  const opened = await device.sendCommand(openAppCommand(appName))
  report({ requiredUserInteraction: UserInteractionRequired.None })
  return 'error' in opened ? opened : waitForApp(device, appName)
}

/** Repeats a request that a locked device refuses, while the user is asked to unlock it. */
async function whenUnlocked<Data>(
  report: Tools['report'],
  timeout: number,
  request: () => Promise<CommandResult<Data>>,
): Promise<CommandResult<Data>> {
  const end = Date.now() + timeout
  let result = await request()
  if (!isLocked(result)) return result
  report({ requiredUserInteraction: UserInteractionRequired.UnlockDevice })
  while (isLocked(result) && Date.now() < end) {
    await delay(POLLING_INTERVAL)
    result = await request()
  }
  report({ requiredUserInteraction: UserInteractionRequired.None })
  return result
}

/** The device may go away for a moment and come back with the app running. */
async function waitForApp(device: Tools['device'], appName: string): Promise<CommandResult<void>> {
  const end = Date.now() + APP_START_TIMEOUT
  while (Date.now() < end) {
    const running = await device.sendCommand(getAppAndVersionCommand)
    if ('data' in running && isSameApp(running.data.name, appName)) return { data: undefined }
    const isRestarting =
      'data' in running || running.error._tag === 'DeviceDisconnectedWhileSendingError'
    if (!isRestarting) return running
    await delay(POLLING_INTERVAL)
  }
  return { error: new UnexpectedExchangeError(`${appName} did not start`) }
}

function isSameApp(running: string, wanted: string): boolean {
  return running === wanted || (isDashboardName(running) && isDashboardName(wanted))
}

function isLocked(result: CommandResult<unknown>): boolean {
  return 'error' in result && result.error instanceof DeviceLockedError
}
