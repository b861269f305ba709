import { retry } from '#core/async/retry.ts'
import { isBusy } from '#core/network/network-errors.ts'

/** Beside the tries of `network`, which has waited for a busy service already. The wait is in milliseconds. */
export const retryUnlessRateLimited = <Result>(
  call: () => Promise<Result>,
  retries: number,
  wait: number,
  canHelp: (error: unknown) => boolean = () => true,
): Promise<Result> =>
  retry(call, {
    maxRetry: retries,
    interval: wait,
    intervalMultiplicator: 1,
    retryCondition: error => !isBusy(error) && canHelp(error),
  })
