import { hexToBytes } from '@noble/hashes/utils.js'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'

/** Where a node answers, and its indexer under `/v1`. */
type TronConfig = { explorer: { url: string } }

type Params = Record<string, string | number | undefined>

/** A whole number, as a text where a JavaScript number would lose digits. */
export type NodeNumber = number | string

/** Milliseconds. */
const TIMEOUT = 30_000

export async function getFromNode<Data>(
  { config }: CoinApiContext,
  path: string,
  params: Params = {},
): Promise<Data> {
  const { explorer }: TronConfig = await config()
  const url = serviceUrl(explorer.url, path)
  return (await network<Data>({ url, params, exactNumbers: true })).data
}

/** Addresses in the body are hexadecimal. */
export async function postToNode<Data>(
  { config }: CoinApiContext,
  path: string,
  data: object = {},
): Promise<Data> {
  const { explorer }: TronConfig = await config()
  const url = serviceUrl(explorer.url, path)
  const request = { method: 'POST', url, data, timeout: TIMEOUT, exactNumbers: true }
  return (await network<Data>(request)).data
}

/** Nodes write some of their texts in hexadecimal. */
export function readNodeText(text = ''): string {
  return /^([0-9a-f]{2})+$/i.test(text) ? new TextDecoder().decode(hexToBytes(text)) : text
}
