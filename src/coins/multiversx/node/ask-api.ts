import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { network } from '#core/network/network.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { checkChain } from '#core/network/right-chain.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readMultiversxConfig } from '../config.ts'

type Params = Record<string, string | number | boolean | undefined>

export async function askApi<Schema extends z.ZodType>(
  context: CoinApiContext,
  schema: Schema,
  path: string,
  params: Params = {},
): Promise<z.infer<Schema>> {
  const url = serviceUrl(await getEndpoint(context), path)
  return schema.parse((await network({ url, params, exactNumbers: true })).data)
}

export async function sendToApi(context: CoinApiContext, transaction: object): Promise<unknown> {
  const url = serviceUrl(await getEndpoint(context), '/transaction/send')
  return (await network({ method: 'POST', url, data: transaction })).data
}

const chain = z.object({
  data: z.object({ config: z.object({ erd_chain_id: z.coerce.string() }) }),
})

/** Addresses are the same on the test networks. */
async function getEndpoint(context: CoinApiContext): Promise<string> {
  const { apiEndpoint } = await readMultiversxConfig(context)
  await checkChain({
    address: apiEndpoint,
    expected: 'MultiversX (chain 1)',
    async askNode() {
      const { data } = await network({ url: serviceUrl(apiEndpoint, '/network/config') })
      return `MultiversX (chain ${chain.parse(data).data.config.erd_chain_id})`
    },
  })
  return apiEndpoint
}

const account = z.object({
  balance: exactNumber,
  nonce: exactNumber,
  isGuarded: z.boolean().nullish(),
})

export type ApiAccount = z.infer<typeof account>

/** `balance` is without what is staked; `nonce` is the number of the next transaction. */
export async function getAccount(context: CoinApiContext, address: string): Promise<ApiAccount> {
  const path = `/accounts/${address}`
  const found = await findOnService(askApi(context, account, path, { withGuardianInfo: true }))
  return found ?? { balance: 0n, nonce: 0n }
}

/** For what one sync wants to know in several places. */
export const readAccount = shareReads(getAccount)

/** Whether a second key has to sign, too. Screens ask at every key. */
export const isGuarded = createAsyncCache(
  async (context: CoinApiContext, address: string) =>
    (await getAccount(context, address)).isGuarded ?? false,
  (_context, address) => address,
  { ttl: 60_000 },
)

const networkConfig = z
  .object({
    data: z.object({
      config: z.object({
        erd_chain_id: z.string(),
        erd_min_gas_limit: exactNumber,
        erd_min_gas_price: exactNumber,
        erd_gas_per_data_byte: exactNumber,
        erd_gas_price_modifier: z.coerce.string(),
      }),
    }),
  })
  .transform(({ data: { config } }) => ({
    chainId: config.erd_chain_id,
    /** Of a transaction without data. */
    minGasLimit: config.erd_min_gas_limit,
    gasPrice: config.erd_min_gas_price,
    gasPerByte: config.erd_gas_per_data_byte,
    /** The share of the price that a contract's work costs. */
    gasPriceModifier: config.erd_gas_price_modifier,
  }))

export type NetworkConfig = z.infer<typeof networkConfig>

/** It changes with a new version of the protocol. */
export const getNetworkConfig = createAsyncCache(
  (context: CoinApiContext): Promise<NetworkConfig> =>
    askApi(context, networkConfig, '/network/config'),
  ({ currencyId }) => currencyId,
  { ttl: 10 * 60_000 },
)

/** All shards keep its time. */
const METACHAIN = 4_294_967_295

const blocks = z.tuple(
  [z.object({ round: z.number(), hash: z.string().nullish(), timestamp: z.number() })],
  z.unknown(),
)

/** Each shard has heights of its own, so rounds take their place: they are the same for all. */
export async function getLatestBlock(context: CoinApiContext): Promise<BlockInfo> {
  const fields = 'round,hash,timestamp'
  const params = { shard: METACHAIN, size: 1, fields }
  const [{ round, hash, timestamp }] = await askApi(context, blocks, '/blocks', params)
  return { height: round, hash: hash ?? String(round), time: new Date(timestamp * 1000) }
}
