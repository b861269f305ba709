import { log } from '#core/log/log.ts'

export type RetryOptions = {
  /** How often to try again after the first failure. */
  maxRetry?: number
  /** Milliseconds before the second try; each further wait is longer by the factor below. */
  interval?: number
  intervalMultiplicator?: number
  /** Names the job in the logs. */
  context?: string
  /** Whether trying again can help. */
  retryCondition?: (error: unknown) => boolean
}

export async function retry<Result>(
  job: () => Promise<Result>,
  {
    maxRetry = 4,
    interval = 300,
    intervalMultiplicator = 1.5,
    context = '',
    retryCondition = () => true,
  }: RetryOptions = {},
): Promise<Result> {
  for (let wait = interval, remaining = maxRetry; ; wait *= intervalMultiplicator, remaining--) {
    try {
      return await job()
    } catch (error) {
      if (remaining <= 0 || !retryCondition(error)) throw error
      log('promise-retry', `${context} failed. ${remaining} retry remain. ${String(error)}`)
      await delay(wait)
    }
  }
}

/** Fails at once when the signal aborts. */
export function delay(milliseconds: number, signal?: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    const stop = () => {
      clearTimeout(timer)
      reject(signal?.reason)
    }
    const timer = setTimeout(() => {
      signal?.removeEventListener('abort', stop)
      resolve()
    }, milliseconds)
    if (signal?.aborted) stop()
    else signal?.addEventListener('abort', stop, { once: true })
  })
}

/** Lets a quick job look as if it took its time; a failure is not held back. */
export async function withMinimumDuration<Result>(
  job: Promise<Result>,
  milliseconds: number,
): Promise<Result> {
  const [result] = await Promise.all([job, delay(milliseconds)])
  return result
}
