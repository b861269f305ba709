import type { ZcashBridge } from '#bridge-scripts/window-bridge.ts'
import { toError } from '#core/errors/typed-error.ts'
import { ZcashLibraryMissing } from '../errors.ts'

let findNative: () => ZcashBridge | undefined = () => undefined

/**
 * The closed library for the private side runs in a process of its own. The page calls this, since only
 * it reaches the main process.
 */
export function provideZcashNative(find: typeof findNative): void {
  findNative = find
}

export function getZcashNative(): ZcashBridge {
  const native = findNative()
  if (!native) throw new ZcashLibraryMissing()
  return native
}

/** Names the failure that the user can do something about. */
export function explainNativeError(thrown: unknown): Error {
  const error = toError(thrown)
  const isMissing = /No Zcash library/.test(error.message)
  return isMissing ? new ZcashLibraryMissing(undefined, {}, { cause: error }) : error
}

/** One call of the library. */
export async function askNative<Result>(
  call: (native: ZcashBridge) => Promise<Result>,
): Promise<Result> {
  try {
    return await call(getZcashNative())
  } catch (error) {
    throw explainNativeError(error)
  }
}
