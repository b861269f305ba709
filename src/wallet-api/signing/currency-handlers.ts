import {
  listAppCurrencies,
  narrowPatterns,
  toWalletApiCurrency,
} from '../handlers/app-currencies.ts'
import type { AppHost } from '../handlers/app-host.ts'
import type { WalletApiWalletHandlers } from '../server/method-table.ts'

export function createCurrencyHandlers(host: AppHost): WalletApiWalletHandlers {
  return {
    async 'currency.list'({ currencyIds }) {
      const currencies = await listAppCurrencies(narrowPatterns(host.manifest, currencyIds), host)
      return currencies.map(toWalletApiCurrency)
    },
  }
}
