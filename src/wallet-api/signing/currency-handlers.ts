import { JobQueue } from '#core/async/job-queue.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import {
  listAppCurrencies,
  narrowPatterns,
  toWalletApiCurrency,
} from '../handlers/app-currencies.ts'
import type { AppHost } from '../handlers/app-host.ts'
import type { WalletApiWalletHandlers } from '../server/method-table.ts'

export function createCurrencyHandlers(host: AppHost): WalletApiWalletHandlers {
  const list = createCurrencyList(host, toWalletApiCurrency)
  return { 'currency.list': ({ currencyIds }) => list(currencyIds) }
}

export function createCurrencyList<Form>(
  host: AppHost,
  describe: (currency: CryptoOrTokenCurrency) => Form,
): (currencyIds?: string[]) => Promise<Form[]> {
  // A list may take hundreds of requests, which an app could ask for as often as it likes.
  const queue = new JobQueue()
  return currencyIds =>
    queue.run(async () => {
      const patterns = narrowPatterns(host.manifest, currencyIds)
      return (await listAppCurrencies(patterns, host)).map(describe)
    })
}
