import { defineError } from '#core/errors/typed-error.ts'

/** The password does not open the encrypted values. */
export const DBWrongPassword = defineError('DBWrongPassword')

/** An encrypted value cannot be replaced before the password has been given. */
export const DBLocked = defineError<{ keyPath: string }>('DBLocked')

export const DBInvalidKeyPath = defineError<{ namespace: string; keyPath: string }>(
  'DBInvalidKeyPath',
)

export const DBKeyNotAllowed = defineError<{ keyPath: string }>('DBKeyNotAllowed')

export const DBDamagedFile = defineError('DBDamagedFile')

/** The disk did not take the change. It is kept, and written as soon as the disk takes it. */
export const DBNotStoredYet = defineError('DBNotStoredYet')
