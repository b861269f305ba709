import type { CommandResult } from '../commands/command.ts'
import { toKitError } from '../commands/command-errors.ts'
import type { SessionJobTools } from '../kit/session-access.ts'
import {
  type DeviceAction,
  DeviceActionStatus,
  type IntermediateValue,
  UserInteractionRequired,
} from './device-action.ts'

export type ActionTools<Intermediate extends IntermediateValue = IntermediateValue> =
  SessionJobTools & {
    /** Tells the screens what goes on, above all what the user has to do now. */
    report(value: Intermediate): void
  }

/**
 * A device action from a function that does its steps one after the other. Its result is the
 * action's last state; a kit error that it throws counts as its result too.
 */
export function createDeviceAction<
  Output,
  Intermediate extends IntermediateValue = IntermediateValue,
>(
  name: string,
  work: (tools: ActionTools<Intermediate>) => Promise<CommandResult<Output>>,
): DeviceAction<Output, Intermediate | IntermediateValue> {
  return {
    name,
    stopped: { status: DeviceActionStatus.Stopped },
    async run(tools, emit) {
      const report = (intermediateValue: Intermediate | IntermediateValue) =>
        emit({ status: DeviceActionStatus.Pending, intermediateValue })
      report({ requiredUserInteraction: UserInteractionRequired.None })
      try {
        const result = await work({ ...tools, report })
        emit(
          'error' in result
            ? { status: DeviceActionStatus.Error, error: result.error }
            : { status: DeviceActionStatus.Completed, output: result.data },
        )
      } catch (error) {
        emit({ status: DeviceActionStatus.Error, error: toKitError(error) })
      }
    },
  }
}
