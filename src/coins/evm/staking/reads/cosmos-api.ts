import { z } from 'zod'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'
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

export async function askCosmosApi<Schema extends z.ZodType>(
  { cosmosApiUri = '' }: EvmCurrencyConfig,
  schema: Schema,
  path: string,
  params: Record<string, string | undefined> = {},
): Promise<z.infer<Schema>> {
  const url = serviceUrl(cosmosApiUri.replace(/\/$/, ''), path)
  return schema.parse((await network({ url, params })).data)
}

/** Of a decimal text; the fractions of a smallest unit belong to nobody yet. */
export const integerPart = z
  .string()
  .transform(text => /^\d+/.exec(text)?.[0] ?? '0')
  .transform(BigInt)

export const pagination = z.object({ next_key: z.string().nullish() }).nullish()
