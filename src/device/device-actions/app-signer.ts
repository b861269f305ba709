import type { Command } from '../commands/command.ts'
import type { DeviceManagementKit } from '../kit/device-management-kit.ts'
import type { DeviceAction } from './device-action.ts'
import {
  type DeviceTask,
  type InAppOptions,
  inAppCommandAction,
  inAppTaskAction,
} from './in-app-actions.ts'

/** What a signer kit is built from; an older transport over the kit carries both too. */
export type KitSession = { dmk: DeviceManagementKit; sessionId: string }

type Options = Omit<InAppOptions, 'appName'>

/**
 * The common part of all signer kits: one device app in one session. Each call starts a device
 * action and gives its states and its cancel.
 */
export function createAppSigner({ dmk, sessionId }: KitSession, appName: string) {
  const execute = <Data>(deviceAction: DeviceAction<Data>) =>
    dmk.executeDeviceAction({ sessionId, deviceAction })
  return {
    sendCommand: <Data>(command: Command<Data>, options: Options) =>
      execute(inAppCommandAction({ ...options, appName, command })),
    runTask: <Data>(name: string, task: DeviceTask<Data>, options: Options) =>
      execute(inAppTaskAction({ ...options, appName, name, task })),
    /** For an action of the family's own, which then opens the app by itself. */
    execute,
  }
}
