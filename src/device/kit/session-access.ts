import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { ApduResponse } from '../apdu/apdu.ts'
import type { Command, CommandResult } from '../commands/command.ts'
import type { LoggerFactory } from './logger.ts'
import type { DeviceSessionState } from './session-state.ts'

/**
 * What tasks and device actions use while the session's intent queue has let them in: nobody else's
 * exchange runs in between. Once the job is cancelled or over, every exchange is refused.
 */
export type DeviceSessionAccess = {
  sendCommand<Data>(command: Command<Data>): Promise<CommandResult<Data>>
  sendApdu(apdu: Uint8Array): Promise<CommandResult<ApduResponse>>
  getDeviceModel(): { id: DeviceModelId }
  getDeviceSessionState(): DeviceSessionState
}

export type SessionJobTools = {
  device: DeviceSessionAccess
  createLogger: LoggerFactory
  /** Aborts when the job is cancelled. */
  signal: AbortSignal
}

/** A piece of work that has the device to itself and tells its state while it goes on. */
export type SessionJob<State> = {
  readonly name: string
  /** The last state of a cancelled job. */
  readonly stopped: State
  run(tools: SessionJobTools, emit: (state: State) => void): Promise<void>
}
