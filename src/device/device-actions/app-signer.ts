import { UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import type { ApduParser } from '../apdu/apdu-parser.ts'
import { type AppApdu, sendAppRequest } from '../commands/app-request.ts'
import type { Command } from '../commands/command.ts'
import type { DeviceManagementKit } from '../kit/device-management-kit.ts'
import { actionOutput } from './action-output.ts'
import type { DeviceAction, UserInteractionRequired } from './device-action.ts'
import {
  type DeviceTask,
  type InAppOptions,
  inAppCommandAction,
  inAppTaskAction,
  taskAction,
} from './in-app-actions.ts'
import type { ErrorsByStatus } from './wallet-error.ts'

/** What a signer kit is built from; an older transport over the kit carries it too. */
export type KitSession = {
  dmk: DeviceManagementKit
  sessionId: string
  /** Cancels what the signer has under way. */
  signal?: AbortSignal
}

type Options = Omit<InAppOptions, 'appName'>

/**
 * The common part of all signer kits: one device app in one session. Each call starts a device
 * action and gives its states and its cancel.
 */
export function createAppSigner(session: KitSession, appName: string) {
  const execute = <Data>(action: DeviceAction<Data>) => executeAction(session, action)
  return {
    sendCommand: <Data>(command: Command<Data>, options: Options) =>
      execute(inAppCommandAction({ ...options, appName, command })),
    runTask: <Data>(name: string, task: DeviceTask<Data>, options: Options) =>
      execute(inAppTaskAction({ ...options, appName, name, task })),
    /** For an action of the family's own, which then opens the app by itself. */
    execute,
  }
}

type AppProtocol = {
  /** The class byte of all its commands. */
  cla: number
  /** What the app's own status words mean, besides the usual refusals. */
  errors?: ErrorsByStatus
}

/**
 * The same for callers that only wait for the answer and have opened the app before. Refusals come
 * as the error that screens know.
 */
export function createAppClient(session: KitSession, { cla, errors }: AppProtocol) {
  const runTask = <Data>(
    name: string,
    task: DeviceTask<Data>,
    requiredUserInteraction: UserInteractionRequired = 'None',
  ): Promise<Data> => {
    const action = taskAction({ name, task, requiredUserInteraction })
    return actionOutput(executeAction(session, action), { ...usualRefusals, ...errors })
  }
  return {
    runTask,
    sendCommand: <Data>(command: Command<Data>, interaction?: UserInteractionRequired) =>
      runTask(command.name, device => device.sendCommand(command), interaction),
    /** Sends the APDUs one after the other, with nobody else's between them, and reads the last reply. */
    ask: <Data>(
      apdus: AppApdu[],
      read: (reply: ApduParser) => Data,
      interaction?: UserInteractionRequired,
    ) => runTask('ask', device => sendAppRequest(device, cla, apdus, read), interaction),
  }
}

export const usualRefusals: ErrorsByStatus = {
  '6982': UserRefusedOnDevice,
  '6985': UserRefusedOnDevice,
  '6986': UserRefusedOnDevice,
}

function executeAction<Data>(
  { dmk, sessionId, signal }: KitSession,
  deviceAction: DeviceAction<Data>,
) {
  const running = dmk.executeDeviceAction({ sessionId, deviceAction })
  signal?.addEventListener('abort', running.cancel, { once: true })
  return running
}
