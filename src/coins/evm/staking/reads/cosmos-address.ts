import { createAsyncCache } from '#core/async/async-cache.ts'
import type { EvmCurrencyConfig, Logger } from '../../config.ts'
import { getNodeApi } from '../../node/get-node-api.ts'
import { seiAddresses } from '../contracts/contract-interfaces.ts'
import { readContract, skipRefusal } from '../contracts/read-contract.ts'
import { STAKING_CONFIG } from '../contracts/staking-config.ts'

/** An address of the EVM has one on the Cosmos side as well, once its owner has used both. */
export async function findCosmosAddress(
  config: EvmCurrencyConfig,
  address: string,
  logger: Logger,
): Promise<string | undefined> {
  const precompile = STAKING_CONFIG[config.chainId]?.addressPrecompile
  if (!precompile) return undefined
  const reading = readCosmosAddress(config, precompile, address, logger)
  return skipRefusal(reading, logger, 'no Cosmos address', { address })
}

/**
 * It never changes, and without it all stakes would seem to be gone: what was found once needs no node to tell
 * it again. What is missing may come, and is not kept.
 */
const readCosmosAddress = createAsyncCache(
  async (config: EvmCurrencyConfig, precompile: string, address: string, logger: Logger) => {
    const found = await readContract(getNodeApi(config, logger), precompile, {
      abi: seiAddresses,
      functionName: 'getSeiAddr',
      args: [address as `0x${string}`],
    })
    if (!found) throw new Error('the chain knows none')
    return found
  },
  ({ chainId }, _precompile, address) => `${chainId} ${address.toLowerCase()}`,
  { ttl: Infinity, max: 1000 },
)

/** Until then the chain takes no stakes from it. */
export async function isSeiAssociationRequired(
  config: EvmCurrencyConfig,
  address: string,
  logger: Logger = () => undefined,
): Promise<boolean> {
  if (!STAKING_CONFIG[config.chainId]?.addressPrecompile) return false
  return !(await findCosmosAddress(config, address, logger))
}
