import {
  DisconnectedDeviceDuringOperation,
  LockedDeviceError,
  TransportError,
  UserRefusedOnDevice,
} from '#core/errors/device-errors.ts'
import { errorForStatus } from '#core/errors/transport-status.ts'
import { type HttpError, isHttpError } from '#core/network/network-errors.ts'
import { type DeviceExchangeError, isKitError } from '../commands/command-errors.ts'
import { isConnectionError } from '../transports/connection-errors.ts'

/** By status word, as four lower-case hexadecimal digits. */
export type ErrorsByStatus = Record<string, new () => Error>

const knownEverywhere: ErrorsByStatus = { '5501': UserRefusedOnDevice, '5515': LockedDeviceError }

/**
 * The kit's error records as errors that screens translate by name. A device app adds the status
 * words by which it reports refusals. What is no kit error passes unchanged.
 */
export function toWalletError(error: unknown, ofApp: ErrorsByStatus = {}): unknown {
  if (!isKitError(error)) return error
  if (isConnectionError(error)) {
    return new DisconnectedDeviceDuringOperation(undefined, {}, { cause: error })
  }
  const status = findStatus(error)
  const Known = { ...knownEverywhere, ...ofApp }[status]
  if (Known) return new Known()
  const outage = findHttpError(error)
  if (outage) return outage
  // A device that answers is connected.
  return /^[0-9a-f]{4}$/.test(status)
    ? Object.assign(errorForStatus(Number.parseInt(status, 16)), {
        message: String(error),
        cause: error,
      })
    : new TransportError(String(error), {}, { cause: error })
}

/** An error that wraps the refused command's error has no status of its own. */
function findStatus({ errorCode, originalError }: DeviceExchangeError): string {
  return errorCode ?? (isKitError(originalError) ? findStatus(originalError) : '')
}

/** A service may fail while the device is at work. */
function findHttpError({ originalError }: DeviceExchangeError): HttpError | undefined {
  if (isKitError(originalError)) return findHttpError(originalError)
  return isHttpError(originalError) ? originalError : undefined
}
