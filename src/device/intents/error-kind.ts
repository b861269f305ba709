import { isKitError } from '../commands/command-errors.ts'

/** How reports name an error, whether it is the device kit's or the wallet's own. */
export function getErrorKind(error: unknown): string {
  if (isKitError(error)) return error._tag
  return error instanceof Error ? error.name : String(error)
}
