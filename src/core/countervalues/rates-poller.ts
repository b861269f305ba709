import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { RatesUpdate } from './countervalues.ts'
import type { CountervaluesState } from './rates.ts'
import { fetchLatestRates, fetchMissingHistory } from './refresh-rates.ts'
import type { TrackedPair } from './tracked-pairs.ts'

export type PollingStatus = { pending: boolean; error?: Error }

type Host = {
  readPairs(): TrackedPair[]
  readRates(): CountervaluesState
  receive(update: RatesUpdate): void
  report(status: PollingStatus): void
}

/** Gives a function that brings all rates up to date. It resolves when they are, and never fails. */
export function createRatesPoller(host: Host): () => Promise<void> {
  let running: Promise<void> | undefined
  let isAskedAgain = false

  const run = async () => {
    do {
      isAskedAgain = false
      host.report({ pending: true })
      host.report({ pending: false, error: await pollOnce(host) })
    } while (isAskedAgain)
    running = undefined
  }

  return () => {
    // The round on its way may lack a pair that was added since.
    if (running) isAskedAgain = true
    else running = run()
    return running
  }
}

async function pollOnce({ readPairs, readRates, receive }: Host): Promise<Error | undefined> {
  const pairs = readPairs()
  try {
    receive(await fetchLatestRates(pairs))
    const { update, failure } = await fetchMissingHistory(pairs, readRates())
    receive(update)
    if (failure) throw failure
    return undefined
  } catch (thrown) {
    const error = toError(thrown)
    log('countervalues', `rates not refreshed: ${error.message}`)
    // Without a price service nothing is outdated.
    return isErrorNamed(error, 'ServiceNotConfigured') ? undefined : error
  }
}
