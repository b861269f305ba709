import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { Apdu, ApduResponse } from '../apdu/apdu.ts'
import type { DeviceExchangeError } from './command-errors.ts'

/** Tell the two apart with `'error' in result`. */
export type CommandResult<Data, Failure = DeviceExchangeError> = { data: Data } | { error: Failure }

export type Command<Data> = {
  readonly name: string
  readonly args?: unknown
  getApdu(): Apdu
  parseResponse(response: ApduResponse, deviceModelId: DeviceModelId): CommandResult<Data>
}

/** Whatever can send a command: a session, or the access that tasks get to it. */
export type CommandSender = {
  sendCommand<Data>(command: Command<Data>): Promise<CommandResult<Data>>
}

export function isSuccessResponse({ statusCode }: ApduResponse): boolean {
  return statusCode[0] === 0x90 && statusCode[1] === 0x00
}
