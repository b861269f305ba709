import { bytesToHex } from '@noble/hashes/utils.js'
import type { ApduResponse } from '../apdu/apdu.ts'
import { isSuccessResponse } from './command.ts'
import { DeviceExchangeError, DeviceLockedError } from './command-errors.ts'

type Failure = { error: DeviceExchangeError }

/** Status words that mean the same whatever runs on the device. */
const systemErrors: Record<string, () => DeviceExchangeError> = {
  '5515': () => new DeviceLockedError(),
  '5501': () =>
    new DeviceExchangeError({
      tag: 'ActionRefusedError',
      message: 'Refused on the device',
      errorCode: '5501',
    }),
}

export const GlobalCommandErrorHandler = {
  /** The error for a status word that the command itself does not know. */
  handle({ data, statusCode }: ApduResponse): Failure {
    const errorCode = bytesToHex(statusCode)
    const known = systemErrors[errorCode]
    if (known) return { error: known() }
    const message = `The device answered 0x${errorCode}${explain(data)}`
    return {
      error: new DeviceExchangeError({ tag: 'UnknownDeviceExchangeError', message, errorCode }),
    }
  },
}

/** Some apps send a text that says what was wrong. */
function explain(data: Uint8Array): string {
  const text = new TextDecoder().decode(data)
  return /^[\x20-\x7e]+$/.test(text) ? `: ${text}` : ''
}

/** Turns the failing status words of one device app into that app's own errors. */
export class CommandErrorHelper<Entry extends { message: string }> {
  private readonly table: Record<string, Entry>
  private readonly createError: (entry: Entry & { errorCode: string }) => DeviceExchangeError
  private readonly isSuccess: (response: ApduResponse) => boolean

  /** The table's keys are four lower-case hexadecimal digits. */
  constructor(
    table: Record<string, Entry>,
    createError: (entry: Entry & { errorCode: string }) => DeviceExchangeError,
    isSuccess = isSuccessResponse,
  ) {
    this.table = table
    this.createError = createError
    this.isSuccess = isSuccess
  }

  getError(response: ApduResponse): Failure | undefined {
    const errorCode = bytesToHex(response.statusCode)
    const entry = this.table[errorCode]
    if (entry) return { error: this.createError({ ...entry, errorCode }) }
    return this.isSuccess(response) ? undefined : GlobalCommandErrorHandler.handle(response)
  }
}

/** For apps whose errors are told apart by one tag and the status word. */
export function appStatusErrors(tag: string, messages: Record<string, string>) {
  const table = Object.fromEntries(
    Object.entries(messages).map(([status, message]) => [status, { message }]),
  )
  return new CommandErrorHelper(table, fields => new DeviceExchangeError({ tag, ...fields }))
}
