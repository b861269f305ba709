import {
  DisconnectedDeviceDuringOperation,
  LockedDeviceError,
  TransportError,
  UserRefusedOnDevice,
} from '#core/errors/device-errors.ts'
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
  const Known = { ...knownEverywhere, ...ofApp }[findStatus(error)]
  return Known ? new Known() : new TransportError(String(error), {}, { cause: error })
}

/** An error that wraps the refused command's error has no status of its own. */
function findStatus({ errorCode, originalError }: DeviceExchangeError): string {
  return errorCode ?? (isKitError(originalError) ? findStatus(originalError) : '')
}
