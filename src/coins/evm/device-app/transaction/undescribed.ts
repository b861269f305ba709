import type { ClearSignContext } from '#clear-signing/core/clear-sign-context.ts'
import { BlindSigningDisabled, DescriptionUnavailable } from '#core/errors/device-errors.ts'
import { isOutage } from '#core/network/network-errors.ts'
import { DeviceExchangeError, isKitError } from '#device/commands/command-errors.ts'
import type { ErrorsByStatus } from '#device/device-actions/wallet-error.ts'

/** The app cannot show what it should sign, and signs nothing unseen. */
const UNSEEN = '6a80'
/** In its place where a description was only out of reach. */
const UNDESCRIBED = 'undescribed'

export const refusalsOfUnseen: ErrorsByStatus = {
  [UNSEEN]: BlindSigningDisabled,
  [UNDESCRIBED]: DescriptionUnavailable,
}

/** Whether a service that describes calls or messages does not answer just now. */
export function isCutOff(error: unknown): boolean {
  if (!(error instanceof Error)) return false
  const { name, cause } = error
  return name === 'TimeoutError' || isOutage(error) || isCutOff(cause)
}

export const hasCutOff = (contexts: readonly ClearSignContext[]): boolean =>
  contexts.some(context => context.type === 'ERROR' && isCutOff(context.error))

/** Nobody should begin to sign unseen because a service is away for a moment. */
export function explainUnseen<Thrown>(error: Thrown, isCutOff: boolean) {
  if (!isCutOff || !isKitError(error) || error.errorCode !== UNSEEN) return error
  return new DeviceExchangeError({
    tag: 'UndescribedError',
    message: 'A service that describes this for the device does not answer',
    errorCode: UNDESCRIBED,
    originalError: error,
  })
}
