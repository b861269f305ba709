import { bytesToHex } from '@noble/hashes/utils.js'
import type { EvmCurrencyConfig } from '#coins/evm/config.ts'
import type { GasRequest } from '#coins/evm/node/node-api.ts'
import { numericText } from '#coins/evm/node/node-shapes.ts'
import { ask, withRpcApi } from '#coins/evm/node/rpc-client.ts'

// Celo's nodes reckon gas in any of its fee currencies. Without one, in CELO.

export type CeloGasPrice = { maxFeePerGas: bigint; maxPriorityFeePerGas: bigint }

export async function getCeloFeeParams(
  config: EvmCurrencyConfig,
  feeCurrency?: string,
): Promise<CeloGasPrice> {
  const params = feeCurrency ? [feeCurrency] : []
  const read = (method: string) =>
    withRpcApi(config, async client => numericText.parse(await ask(client, method, params)))
  const [gasPrice, tip] = await Promise.all([
    read('eth_gasPrice'),
    read('eth_maxPriorityFeePerGas'),
  ])
  const base = gasPrice > tip ? gasPrice - tip : 0n
  return { maxFeePerGas: (base * 120n) / 100n + tip, maxPriorityFeePerGas: tip }
}

export function estimateCeloGas(
  config: EvmCurrencyConfig,
  sender: string,
  { recipient, amount, data }: GasRequest,
  feeCurrency?: string,
): Promise<bigint> {
  const request = {
    from: sender.toLowerCase(),
    ...(recipient && { to: recipient.toLowerCase() }),
    value: `0x${amount.toString(16)}`,
    ...(data && { data: `0x${bytesToHex(data)}` }),
    ...(feeCurrency && { feeCurrency }),
  }
  return withRpcApi(config, async client =>
    numericText.parse(await ask(client, 'eth_estimateGas', [request])),
  )
}
