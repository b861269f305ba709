import '#core/amounts/big-number.ts' // sets how decimals divide
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import {
  findCryptoCurrencyById,
  findCryptoCurrencyByScheme,
  getCryptoCurrencyById,
  hasCryptoCurrencyId,
  listCryptoCurrencies,
} from '#core/currencies/crypto-currencies.ts'
import { setCurrenciesResolver } from '#core/currencies/currencies-resolver.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { setUpClient } from '#core/observability/set-up-client.ts'
import { getOsPlatform, getOsRelease } from '#renderer/shell/bridge/system-facts.ts'

/** Each exports its descriptor, whose parts load when the first account needs them. */
const families = import.meta.glob<Record<string, CoinModuleDescriptor>>(
  '../../../coins/*/family.ts',
  { eager: true },
)

/** Comes before every currency lookup, request and exchange with a device. */
export function setupCore(): void {
  setCurrenciesResolver({
    getCryptoCurrencyById,
    findCryptoCurrencyById,
    findCryptoCurrencyByScheme,
    listCryptoCurrencies,
    hasCryptoCurrencyId,
  })
  setUpClient({ platform: getOsPlatform(), release: getOsRelease() })
  // What failed while the computer was offline says nothing about the services.
  addEventListener('online', tryPausedServices)
  registerCoinModules(Object.values(families).flatMap(family => Object.values(family)))
}
