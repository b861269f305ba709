import { hexToBytes } from '@noble/hashes/utils.js'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { type NetworkRequest, network } from '#core/network/network.ts'
import { checkChain } from '#core/network/right-chain.ts'
import { serviceUrl } from '#core/network/service-address.ts'

/** Where a node answers, and its indexer under `/v1`. */
type TronConfig = { explorer: { url: string } }

type Params = Record<string, string | number | undefined>

/** A whole number, as a text where a JavaScript number would lose digits. */
export type NodeNumber = number | string

const CHAIN_ID = 0x2b6653dc
const FIRST_BLOCK = '/wallet/getblockbynum'
/** Milliseconds. */
const TIMEOUT = 30_000

export const getFromNode = <Data>(
  context: CoinApiContext,
  path: string,
  params: Params = {},
): Promise<Data> => ask(context, path, { params })

/** Of all that is posted here, only this changes something. */
export const BROADCAST = '/wallet/broadcasthex'

/** Addresses in the body are hexadecimal. */
export const postToNode = <Data>(
  context: CoinApiContext,
  path: string,
  data: object = {},
): Promise<Data> =>
  ask(context, path, {
    method: 'POST',
    data,
    timeout: TIMEOUT,
    isQuestion: path !== BROADCAST,
  })

async function ask<Data>(
  { config }: CoinApiContext,
  path: string,
  request: Omit<NetworkRequest, 'url'>,
): Promise<Data> {
  const { explorer }: TronConfig = await config()
  const url = (path: string) => serviceUrl(explorer.url, path)
  await checkChain({
    address: explorer.url,
    expected: `Tron (chain ${CHAIN_ID})`,
    /** The id of the first block ends with the chain's. */
    async askNode() {
      const request = { url: url(FIRST_BLOCK), method: 'POST', data: { num: 0 }, isQuestion: true }
      const { blockID } = (await network<{ blockID?: string }>(request)).data
      return blockID ? `Tron (chain ${Number.parseInt(blockID.slice(-8), 16)})` : undefined
    },
  })
  return (await network<Data>({ ...request, url: url(path), exactNumbers: true })).data
}

/** Nodes write some of their texts in hexadecimal. */
export function readNodeText(text = ''): string {
  return /^([0-9a-f]{2})+$/i.test(text) ? new TextDecoder().decode(hexToBytes(text)) : text
}
