import { BlindSigningDisabled, DescriptionUnavailable } from '#core/errors/device-errors.ts'
import { isOutage } from '#core/network/network-errors.ts'
import { DeviceExchangeError, isKitError } from '#device/commands/command-errors.ts'
import type { ErrorsByStatus } from '#device/device-actions/wallet-error.ts'
import type { ClearSignContext } from './clear-sign-context.ts'

// `unseen` is the status word by which an app says that it could sign only what it cannot show.

/** In its place where a description was only out of reach. */
const UNDESCRIBED = 'undescribed'

export const listUnseenRefusals = (unseen: string): ErrorsByStatus => ({
  [unseen]: BlindSigningDisabled,
  [UNDESCRIBED]: DescriptionUnavailable,
})

/** Whether a service that describes calls or messages does not answer just now. */
export function isCutOff(error: unknown): boolean {
  if (!(error instanceof Error)) return false
  const { name, cause } = error
  return name === 'TimeoutError' || isOutage(error) || isCutOff(cause)
}

export const hasCutOff = (contexts: readonly ClearSignContext[]): boolean =>
  contexts.some(context => context.type === 'ERROR' && isCutOff(context.error))

/** Nobody should begin to sign unseen because a service is away for a moment. */
export function explainUnseen<Thrown>(error: Thrown, isCutOff: boolean, unseen: string) {
  if (!isCutOff || !isKitError(error) || error.errorCode !== unseen) return error
  return new DeviceExchangeError({
    tag: 'UndescribedError',
    message: 'A service that describes this for the device does not answer',
    errorCode: UNDESCRIBED,
    originalError: error,
  })
}
