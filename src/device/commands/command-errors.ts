type ErrorFields = { tag: string; message?: string; errorCode?: string; originalError?: unknown }

/**
 * An error of the device kit: a plain record told apart by its tag, not an `Error`. App commands
 * derive their own kinds from it.
 */
export class DeviceExchangeError {
  readonly _tag: string
  readonly message: string
  /** The status word as four lower-case hexadecimal digits. */
  readonly errorCode?: string
  readonly originalError?: unknown

  constructor({ tag, message = tag, errorCode, originalError }: ErrorFields) {
    this._tag = tag
    this.message = message
    if (errorCode !== undefined) this.errorCode = errorCode
    if (originalError !== undefined) this.originalError = originalError
  }

  toString(): string {
    return this.message === this._tag ? this._tag : `${this._tag}: ${this.message}`
  }
}

/** The reply is malformed, too short, or ends with a status that the command does not expect. */
export class InvalidDeviceResponseError extends DeviceExchangeError {
  constructor(message?: string) {
    super({ tag: 'InvalidDeviceResponseError', message })
  }
}

/** Data for the device, or an argument of a command, that cannot be used. */
export class MalformedDeviceDataError extends DeviceExchangeError {
  constructor(message?: string) {
    super({ tag: 'MalformedDeviceDataError', message })
  }
}

/** Something failed around the exchange; the error itself is in `originalError`. */
export class UnexpectedExchangeError extends DeviceExchangeError {
  constructor(message?: string, originalError?: unknown) {
    super({ tag: 'UnexpectedExchangeError', message, originalError })
  }
}

export class DeviceLockedError extends DeviceExchangeError {
  constructor() {
    super({ tag: 'DeviceLockedError', message: 'The device is locked', errorCode: '5515' })
  }
}

export function isKitError(value: unknown): value is DeviceExchangeError {
  return typeof value === 'object' && value !== null && !(value instanceof Error) && '_tag' in value
}

export function toKitError(thrown: unknown): DeviceExchangeError {
  return isKitError(thrown) ? thrown : new UnexpectedExchangeError(String(thrown), thrown)
}
