import { isKitError } from './command-errors.ts'

/** The user said no, or the device is locked. */
const refusals = ['5501', '5515', '6982', '6985', '6986']
const ofDescription = ['MalformedDeviceDataError', 'InvalidDeviceResponseError']

/**
 * The app did not take a description, or it cannot even be sent. What it describes can still be
 * signed without.
 */
export function isDescriptionRefused(error: unknown): boolean {
  // The device had no part in it.
  if (!isKitError(error)) return true
  const { errorCode, _tag } = error
  return errorCode ? !refusals.includes(errorCode) : ofDescription.includes(_tag)
}
