import type { CoinApiContext } from '#core/model/coin-api.ts'
import { type NetworkRequest, network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'

/** Where the chain's indexer answers over HTTP. */
type TonConfig = { node: string }

export async function askNode<Answer>(
  { config }: CoinApiContext,
  path: string,
  params: NonNullable<NetworkRequest['params']> = {},
): Promise<Answer> {
  const { node }: TonConfig = await config()
  return (await network<Answer>({ url: serviceUrl(node, path), params })).data
}

/** It is sent once, whatever comes. */
export const PAYMENT = '/message'

export async function postToNode<Answer>(
  { config }: CoinApiContext,
  path: string,
  data: object,
): Promise<Answer> {
  const { node }: TonConfig = await config()
  const url = serviceUrl(node, path)
  const isQuestion = path !== PAYMENT
  return (await network<Answer>({ method: 'POST', url, data, timeout: 30_000, isQuestion })).data
}
