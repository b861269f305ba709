import type { Command, CommandResult } from '../commands/command.ts'
import type { DeviceSessionAccess } from '../kit/session-access.ts'
import { createDeviceAction } from './create-device-action.ts'
import type { DeviceAction, UserInteractionRequired } from './device-action.ts'
import { openApp } from './open-app.ts'

export type InAppOptions = {
  appName: string
  /** What the device asks of the user while the command or task runs. */
  requiredUserInteraction: UserInteractionRequired
  /** The caller knows that the app is open. */
  skipOpenApp?: boolean
  unlockTimeout?: number
}

export type DeviceTask<Data> = (device: DeviceSessionAccess) => Promise<CommandResult<Data>>

export function inAppCommandAction<Data>({
  command,
  ...options
}: InAppOptions & { command: Command<Data> }): DeviceAction<Data> {
  const task: DeviceTask<Data> = device => device.sendCommand(command)
  return inAppTaskAction({ ...options, name: command.name, task })
}

export function inAppTaskAction<Data>({
  name = 'task',
  task,
  appName,
  requiredUserInteraction,
  skipOpenApp = false,
  unlockTimeout,
}: InAppOptions & { name?: string; task: DeviceTask<Data> }): DeviceAction<Data> {
  if (skipOpenApp) return taskAction({ name, task, requiredUserInteraction })
  return createDeviceAction(name, async tools => {
    const opened = await openApp(tools, appName, { unlockTimeout })
    if ('error' in opened) return opened
    tools.report({ requiredUserInteraction })
    return task(tools.device)
  })
}

/** For an app that is open already. */
export function taskAction<Data>({
  name,
  task,
  requiredUserInteraction,
}: Pick<InAppOptions, 'requiredUserInteraction'> & {
  name: string
  task: DeviceTask<Data>
}): DeviceAction<Data> {
  return createDeviceAction(name, async ({ device, report }) => {
    report({ requiredUserInteraction })
    return task(device)
  })
}
