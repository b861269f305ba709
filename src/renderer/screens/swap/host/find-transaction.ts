import { getLocalCoinApi } from '#core/coin-modules/coin-module-registry.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { appLogger } from '#core/log/app-logger.ts'

/** As the chain's node tells it. Empty for what it does not know, and where it tells nothing. */
export async function findTransaction({ id }: CryptoCurrency, hash: string): Promise<object> {
  try {
    const api = await getLocalCoinApi(id)
    return withDecimalTexts((await api.getTransaction?.(createCoinApiContext(id), hash)) ?? {})
  } catch (error) {
    appLogger.warn('the payment of a swap could not be read', { error })
    return {}
  }
}

/** The answer travels as JSON, which knows no amounts of the chain's kind. */
const withDecimalTexts = (transaction: object): object =>
  JSON.parse(
    JSON.stringify(transaction, (_, value) => (typeof value === 'bigint' ? String(value) : value)),
  )
