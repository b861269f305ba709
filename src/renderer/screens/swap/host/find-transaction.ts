import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { appLogger } from '#core/log/app-logger.ts'

/** As the chain's node tells it. Empty for what it does not know, and for other than EVM chains. */
export async function findTransaction(currency: CryptoCurrency, hash: string): Promise<object> {
  if (getCurrencyFamily(currency) !== 'evm') return {}
  try {
    const [{ getNodeApi }, { readEvmConfig }] = await Promise.all([
      import('#coins/evm/node/get-node-api.ts'),
      import('#coins/evm/core/config.ts'),
    ])
    const context = createCoinApiContext(currency.id)
    const node = getNodeApi(await readEvmConfig(context), context.logger)
    return (await node.getTransaction(hash)) ?? {}
  } catch (error) {
    appLogger.warn('the payment of a swap could not be read', { error })
    return {}
  }
}
