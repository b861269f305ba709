import { isErrorNamed } from '#core/errors/typed-error.ts'
import { CONNECTION_ERROR_TAGS } from '../transports/connection-errors.ts'

const WRAPPERS = ['error', 'originalError', 'cause', 'err'] as const

/** Looks also into the errors that an error wraps. */
export function isDisconnectError(error: unknown, seen = new Set<unknown>()): boolean {
  if (typeof error !== 'object' || error === null || seen.has(error)) return false
  seen.add(error)
  const fields = error as Record<string, unknown>
  return (
    isErrorNamed(error, 'DisconnectedDevice', 'DisconnectedDeviceDuringOperation') ||
    (CONNECTION_ERROR_TAGS as readonly unknown[]).includes(fields._tag) ||
    WRAPPERS.some(name => isDisconnectError(fields[name], seen))
  )
}

export function isDeviceNotOnboardedError(error: unknown): boolean {
  return (
    isErrorNamed(error, 'DeviceNotOnboarded') ||
    (isErrorNamed(error, 'TransportStatusError') && /0x6d0[67]/.test(error.message))
  )
}
