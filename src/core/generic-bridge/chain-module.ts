import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { CoinApi, CoinApiContext, GenericBridgeHooks } from '#core/model/coin-api.ts'
import { withCallEvents } from '#core/observability/coin-module-calls.ts'
import { createCoinApiContext } from './coin-api-context.ts'

/** The family's side of the generic bridge, for one currency. */
export type ChainModule = {
  currency: CryptoCurrency
  family: string
  api: CoinApi
  context: CoinApiContext
  hooks: GenericBridgeHooks
}

export type ChainModules = (currency: CryptoCurrency) => ChainModule

export async function loadChainModules(family: string): Promise<ChainModules> {
  const [api, hooks] = await Promise.all([
    loadCoinModulePart(family, 'loadLocalApi'),
    loadCoinModulePart(family, 'loadBridgeApi'),
  ])
  if (!api) throw new Error(`No coin API for family "${family}"`)
  return currency => ({
    currency,
    family,
    api: withCallEvents(currency.id, api),
    context: createCoinApiContext(currency.id),
    hooks: (typeof hooks === 'function' ? hooks(currency) : hooks) ?? {},
  })
}
