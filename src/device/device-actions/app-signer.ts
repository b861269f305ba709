import { UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import type { Command } from '../commands/command.ts'
import { type SigningRequest, signInChunks } from '../commands/send-in-chunks.ts'
import type { DeviceManagementKit } from '../kit/device-management-kit.ts'
import { actionOutput } from './action-output.ts'
import type { DeviceAction, UserInteractionRequired } from './device-action.ts'
import {
  type DeviceTask,
  type InAppOptions,
  inAppCommandAction,
  inAppTaskAction,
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
export function createAppSigner({ dmk, sessionId, signal }: KitSession, appName: string) {
  const execute = <Data>(deviceAction: DeviceAction<Data>) => {
    const running = dmk.executeDeviceAction({ sessionId, deviceAction })
    signal?.addEventListener('abort', running.cancel, { once: true })
    return running
  }
  return {
    sendCommand: <Data>(command: Command<Data>, options: Options) =>
      execute(inAppCommandAction({ ...options, appName, command })),
    runTask: <Data>(name: string, task: DeviceTask<Data>, options: Options) =>
      execute(inAppTaskAction({ ...options, appName, name, task })),
    /** For an action of the family's own, which then opens the app by itself. */
    execute,
  }
}

/**
 * The same for callers that only wait for the answer and have opened the app before. Refusals come
 * as the error that screens know.
 */
export function createAppClient(session: KitSession, appName: string, errors?: ErrorsByStatus) {
  const app = createAppSigner(session, appName)
  const outputOf = <Data>(action: Parameters<typeof actionOutput<Data>>[0]) =>
    actionOutput(action, { ...usualRefusals, ...errors })
  const asking = (requiredUserInteraction: UserInteractionRequired): Options => ({
    requiredUserInteraction,
    skipOpenApp: true,
  })
  const runTask = <Data>(
    name: string,
    task: DeviceTask<Data>,
    interaction: UserInteractionRequired,
  ) => outputOf(app.runTask(name, task, asking(interaction)))
  return {
    sendCommand: <Data>(command: Command<Data>, interaction: UserInteractionRequired = 'None') =>
      outputOf(app.sendCommand(command, asking(interaction))),
    runTask,
    signTransaction: (request: SigningRequest) =>
      runTask('SignTransaction', device => signInChunks(device, request), 'SignTransaction'),
  }
}

const usualRefusals: ErrorsByStatus = { '6982': UserRefusedOnDevice, '6985': UserRefusedOnDevice }
