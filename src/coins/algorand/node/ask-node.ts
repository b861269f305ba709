import type { CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import type { Params } from '#core/network/request-format.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import type { AlgorandConfig } from '../config.ts'

/** Amounts and ids can be longer than JavaScript's numbers: those come as text. */
export type Figure = number | string

export async function askNode<Answer>(context: CoinApiContext, path: string): Promise<Answer> {
  const { node }: AlgorandConfig = await context.config()
  return (await network<Answer>({ url: serviceUrl(node, path), exactNumbers: true })).data
}

export async function askIndexer<Answer>(
  context: CoinApiContext,
  path: string,
  params: Params = {},
): Promise<Answer> {
  const { indexer }: AlgorandConfig = await context.config()
  const url = serviceUrl(indexer, path)
  return (await network<Answer>({ url, params, exactNumbers: true })).data
}

export async function submitToNode(
  context: CoinApiContext,
  signed: Uint8Array,
): Promise<{ txId: string }> {
  const { node }: AlgorandConfig = await context.config()
  const { data } = await network<{ txId: string }>({
    method: 'POST',
    url: serviceUrl(node, '/v2/transactions'),
    headers: { 'Content-Type': 'application/x-binary' },
    data: signed,
  })
  return data
}
