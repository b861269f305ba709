import {
  CounterfeitDevice,
  FirmwareNotRecognized,
  ManagerNotEnoughSpace,
  NoSuchAppOnProvider,
} from '#core/errors/device-errors.ts'
import { errorForStatus } from '#core/errors/transport-status.ts'
import { defineError } from '#core/errors/typed-error.ts'
import type { ManagerError } from './manager-protocol.ts'

/** The manager service cannot be reached, says nothing, or speaks another language. */
export const ManagerServiceFailed = defineError<{
  /** Whoever has waited for it need not wait as long again. */
  isSilent?: boolean
}>('ManagerServiceFailed')
export const ManagerAppDependencyMissing = defineError<{
  appName: string
  dependencies: string[]
}>('ManagerAppDependencyMissing')

const kinds: Record<ManagerError['code'], (error: ManagerError, appName: string) => Error> = {
  'firmware-not-recognized': ({ message }) => new FirmwareNotRecognized(message),
  'not-genuine': ({ message }) => new CounterfeitDevice(message),
  'unknown-app': ({ message }, appName) => new NoSuchAppOnProvider(message, { appName }),
  'missing-dependency': ({ message, dependencies = [] }, appName) =>
    new ManagerAppDependencyMissing(message, { appName, dependencies }),
  'not-enough-space': ({ message }, appName) =>
    new ManagerNotEnoughSpace(message, { managerAppName: appName }),
  'device-refused': ({ message, status }) =>
    status ? errorForStatus(Number.parseInt(status, 16)) : new ManagerServiceFailed(message),
  'invalid-request': ({ message }) => new ManagerServiceFailed(message),
}

/** What the service reports, as an error that screens know. */
export function toTypedError(error: ManagerError, appName = ''): Error {
  return kinds[error.code](error, appName)
}
