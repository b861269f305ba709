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
  const call = {
    abi: seiAddresses,
    functionName: 'getSeiAddr',
    args: [address as `0x${string}`],
  } as const
  const reading = readContract(getNodeApi(config, logger), precompile, call)
  return (await skipRefusal(reading, logger, 'no Cosmos address', { address })) || undefined
}

/** Until then the chain takes no stakes from it. */
export async function isSeiAssociationRequired(
  config: EvmCurrencyConfig,
  address: string,
  logger: Logger = () => undefined,
): Promise<boolean> {
  if (!STAKING_CONFIG[config.chainId]?.addressPrecompile) return false
  return !(await findCosmosAddress(config, address, logger))
}
