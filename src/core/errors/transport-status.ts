import { LockedDeviceError } from './device-errors.ts'

/** The status word that ends an answer of the device, by the name that checks know it by. */
export const StatusCodes = {
  OK: 0x9000,
  NOT_ENOUGH_SPACE: 0x5102,
  USER_REFUSED_ON_DEVICE: 0x5501,
  LOCKED_DEVICE: 0x5515,
  CUSTOM_IMAGE_EMPTY: 0x662e,
  DEVICE_IN_RECOVERY_MODE: 0x662f,
  INCORRECT_LENGTH: 0x6700,
  SECURITY_STATUS_NOT_SATISFIED: 0x6982,
  EXPERT_MODE_REQUIRED: 0x6984,
  CONDITIONS_OF_USE_NOT_SATISFIED: 0x6985,
  COMMAND_NOT_ALLOWED: 0x6986,
  APP_UPDATE_REQUIRED: 0x6a15,
  INCORRECT_DATA: 0x6a80,
  FUNCTION_NOT_SUPPORTED: 0x6a81,
  INCORRECT_P1_P2: 0x6b00,
  INS_NOT_SUPPORTED: 0x6d00,
  INVALID_INS: 0x6d01,
  UNKNOWN_APDU: 0x6d02,
  DEVICE_NOT_ONBOARDED: 0x6d06,
  DEVICE_NOT_ONBOARDED_2: 0x6d07,
  CLA_NOT_SUPPORTED: 0x6e00,
  INVALID_CLA: 0x6e01,
  TECHNICAL_PROBLEM: 0x6f00,
  SW_BAD_STATE: 0xb007,
} as const

const descriptions: Partial<Record<string, string>> = {
  INCORRECT_LENGTH: 'Incorrect length',
  SECURITY_STATUS_NOT_SATISFIED: 'Security not satisfied (the device is locked or refused)',
  CONDITIONS_OF_USE_NOT_SATISFIED: 'Condition of use not satisfied (denied by the user?)',
  INCORRECT_DATA: 'Invalid data received',
  INCORRECT_P1_P2: 'Invalid parameter received',
  TECHNICAL_PROBLEM: 'Internal error, please report',
}

const names = new Map(Object.entries(StatusCodes).map(([name, code]) => [code as number, name]))

/** An answer of the device with another status than success. */
export class TransportStatusError extends Error {
  override readonly name = 'TransportStatusError'
  readonly statusCode: number
  /** The name of the status in the table. */
  readonly statusText: string

  constructor(statusCode: number) {
    const statusText = names.get(statusCode) ?? 'UNKNOWN_ERROR'
    const hex = statusCode.toString(16).padStart(4, '0')
    super(`Taliso device: ${descriptions[statusText] ?? statusText} (0x${hex})`)
    this.statusCode = statusCode
    this.statusText = statusText
  }
}

/** A locked device has an error of its own, because the user can help it. */
export function errorForStatus(statusCode: number): Error {
  return statusCode === StatusCodes.LOCKED_DEVICE
    ? new LockedDeviceError()
    : new TransportStatusError(statusCode)
}

/** Most apps answer with this status when their user says no. */
export function isRefusal(error: unknown): boolean {
  return (
    error instanceof TransportStatusError &&
    error.statusCode === StatusCodes.CONDITIONS_OF_USE_NOT_SATISFIED
  )
}
