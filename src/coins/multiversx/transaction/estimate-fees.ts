import { BigNumber } from '#core/amounts/big-number.ts'
import type { CoinApiContext, Fees, Intent } from '#core/model/coin-api.ts'
import { getNetworkConfig, type NetworkConfig } from '../node/ask-api.ts'
import { buildCall } from './build-call.ts'

type Gas = { gasLimit: bigint; gasPrice: bigint }

export async function estimateFees(
  context: CoinApiContext,
  intent: Pick<Intent, 'type' | 'asset' | 'amount'>,
): Promise<Fees & { parameters: Gas }> {
  const config = await getNetworkConfig(context)
  const { data, gasLimit = config.minGasLimit } = buildCall(intent)
  const gas = { gasLimit, gasPrice: config.gasPrice }
  return { value: computeFee(data.length, gas, config), parameters: gas }
}

/** What a contract works costs a hundredth of what the transaction itself does. */
export function computeFee(
  dataLength: number,
  { gasLimit, gasPrice }: Gas,
  { minGasLimit, gasPerByte, gasPriceModifier }: NetworkConfig,
): bigint {
  const ownGas = minGasLimit + gasPerByte * BigInt(dataLength)
  const workPrice = new BigNumber(String(gasPrice)).times(gasPriceModifier).toFixed(0)
  return ownGas * gasPrice + (gasLimit - ownGas) * BigInt(workPrice)
}
