import { defineError } from '#core/errors/typed-error.ts'

export const WrongPasswordError = defineError('WrongPasswordError')
export const PasswordMismatchError = defineError('PasswordMismatchError')
