import { toError } from '#core/errors/typed-error.ts'
import type { CoinApi } from '#core/model/coin-api.ts'

/** One call of a chain family's interface, without its arguments. */
export type CoinModuleCallEvent = {
  network: string
  method: string
  status: 'success' | 'failure'
  durationMs: number
  errorName?: string
}

type CallObserver = (event: CoinModuleCallEvent) => void
const observers = new Set<CallObserver>()

export function observeCoinModuleCalls(observer: CallObserver): () => void {
  observers.add(observer)
  return () => observers.delete(observer)
}

/** The same interface, which tells the observers how each call ended. */
export function withCallEvents(network: string, api: CoinApi): CoinApi {
  const methods = Object.entries(api).map(([method, call]) => [
    method,
    observed(network, method, call as (...args: unknown[]) => unknown),
  ])
  return Object.fromEntries(methods)
}

function observed(network: string, method: string, call: (...args: unknown[]) => unknown) {
  return async (...args: unknown[]): Promise<unknown> => {
    const start = performance.now()
    const ended = (outcome: Pick<CoinModuleCallEvent, 'status' | 'errorName'>) =>
      notify({ network, method, durationMs: performance.now() - start, ...outcome })
    try {
      const result = await call(...args)
      ended({ status: 'success' })
      return result
    } catch (error) {
      ended({ status: 'failure', errorName: toError(error).name })
      throw error
    }
  }
}

function notify(event: CoinModuleCallEvent): void {
  for (const observer of observers) {
    try {
      observer(event)
    } catch (error) {
      console.warn('coin module observer threw', error)
    }
  }
}
