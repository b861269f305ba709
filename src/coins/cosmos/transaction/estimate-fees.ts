import { BigNumber } from '#core/amounts/big-number.ts'
import { getEnv } from '#core/env/env.ts'
import { toBigInt } from '#core/generic-bridge/integer-amounts.ts'
import type { CoinApiContext, Intent } from '#core/model/coin-api.ts'
import { getGasPrice } from '../node/gas-price.ts'
import { tryTransaction } from './try-transaction.ts'

/** Enough for a payment. */
const USUAL_GAS = 100_000n

export async function estimateFees(context: CoinApiContext, intent: Intent) {
  const [gas, price] = await Promise.all([estimateGas(context, intent), getGasPrice(context)])
  const fee = price.times(String(gas)).integerValue(BigNumber.ROUND_CEIL)
  return { value: toBigInt(fee), parameters: { gas } }
}

async function estimateGas(context: CoinApiContext, intent: Intent): Promise<bigint> {
  const attempt = await tryTransaction(context, intent).catch((error: unknown) => {
    // A stake may need several times as much, and running out of gas costs the fee.
    if (intent.type !== 'send') throw error
    context.logger('coin-cosmos', 'failed to estimate gas usage during tx simulation', error)
    return undefined
  })
  const used = attempt && 'gas' in attempt ? attempt.gas : USUAL_GAS
  return BigInt(Math.ceil(Number(used) * getEnv('COSMOS_GAS_AMPLIFIER')))
}
