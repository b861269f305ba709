import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { Apdu, ApduResponse } from '../apdu/apdu.ts'
import { ApduParser } from '../apdu/apdu-parser.ts'
import type { Command } from './command.ts'
import { DeviceExchangeError, InvalidDeviceResponseError } from './command-errors.ts'
import type { CommandErrorHelper } from './status-errors.ts'
import { appStatusErrors } from './status-errors.ts'

type Definition<Data> = {
  name: string
  args?: unknown
  apdu: Apdu
  /** The status words of the app that answers; the system's own ones need no table. */
  errors?: Pick<CommandErrorHelper<never>, 'getError'>
  /** Takes the reply apart once its status is good; see `required` for what may be missing. */
  read(reply: ApduParser, deviceModelId: DeviceModelId, response: ApduResponse): Data
}

const systemErrors = appStatusErrors('SystemCommandError', {})

/** A command whose failures are all alike: a status word, or a reply that lacks a field. */
export function defineCommand<Data>(definition: Definition<Data>): Command<Data> {
  const { name, args, apdu, errors = systemErrors, read } = definition
  return {
    name,
    args,
    getApdu: () => apdu,
    parseResponse(response, deviceModelId) {
      const refused = errors.getError(response)
      if (refused) return refused
      try {
        return { data: read(new ApduParser(response), deviceModelId, response) }
      } catch (error) {
        if (error instanceof DeviceExchangeError) return { error }
        throw error
      }
    },
  }
}

/** Inside `read`: a field that the reply must hold. */
export function required<Value>(
  value: Value | undefined,
  message = 'The reply is too short',
): Value {
  if (value === undefined) throw new InvalidDeviceResponseError(message)
  return value
}
