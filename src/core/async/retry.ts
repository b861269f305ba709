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
  /** Ends a wait between two tries. */
  signal?: AbortSignal | undefined
}

export async function retry<Result>(
  job: () => Promise<Result>,
  {
    maxRetry = 4,
    interval = 300,
    intervalMultiplicator = 1.5,
    context = '',
    retryCondition = () => true,
    signal,
  }: RetryOptions = {},
): Promise<Result> {
  for (let wait = interval, remaining = maxRetry; ; wait *= intervalMultiplicator, remaining--) {
    try {
      return await job()
    } catch (error) {
      if (remaining <= 0 || !retryCondition(error)) throw error
      log('promise-retry', `${context} failed. ${remaining} retry remain. ${String(error)}`)
      await delay(wait, signal)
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

/** Nothing when the answer fails, or takes longer than these milliseconds. */
export async function answerInTime<Answer>(
  answer: Promise<Answer>,
  milliseconds: number,
): Promise<Answer | undefined> {
  const tooLate = delay(milliseconds).then(() => undefined)
  return Promise.race([answer, tooLate]).catch(() => undefined)
}

/** Never ends while the signal is not aborted. */
export function failWhenAborted(signal?: AbortSignal): Promise<never> {
  return new Promise((_resolve, reject) => {
    const fail = () => reject(signal?.reason)
    if (signal?.aborted) fail()
    else signal?.addEventListener('abort', fail, { once: true })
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
