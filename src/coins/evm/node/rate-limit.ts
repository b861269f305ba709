import { delay } from '#core/async/retry.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { ExplorerRateLimitError } from '../errors.ts'

export function isRateLimit(error: unknown): boolean {
  return isHttpError(error) && error.status === 429
}

/** Who did not answer has refused nothing: what was asked for may well be there. */
export function isUnanswered(error: unknown): boolean {
  return isHttpError(error) || error instanceof ExplorerRateLimitError
}

/** Who asks a busy service again only makes it busier. The wait is in milliseconds. */
export async function retryUnlessRateLimited<Result>(
  call: () => Promise<Result>,
  retries: number,
  wait: number,
  canHelp: (error: unknown) => boolean = () => true,
): Promise<Result> {
  for (let remaining = retries; ; remaining--) {
    try {
      return await call()
    } catch (error) {
      if (isRateLimit(error)) throw new ExplorerRateLimitError(undefined, {}, { cause: error })
      if (remaining <= 0 || !canHelp(error)) throw error
      await delay(wait)
    }
  }
}
