import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { askJsonRpc } from '#core/network/json-rpc.ts'
import { checkChain } from '#core/network/right-chain.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { getPolkadotChain, nameChain, readPolkadotConfig } from '../config.ts'

/** Nodes serve both kinds of address at one port. */
export async function askNode<Result>(
  context: CoinApiContext,
  method: string,
  params: unknown[] = [],
): Promise<Result> {
  const { url, credentials } = (await readPolkadotConfig(context)).node
  const address = serviceUrl(url, '').replace(/^ws/, 'http')
  if (!/^https?:/.test(address)) throw new Error('[Polkadot] Invalid node URL')
  const headers = credentials ? { Authorization: `Basic ${credentials}` } : undefined
  // Accounts of one chain exist on all others, and a payment would go out there.
  await checkChain({
    address,
    expected: nameChain(getPolkadotChain(context.currencyId).program),
    async askNode() {
      const question = 'state_getRuntimeVersion'
      const { specName } = await askJsonRpc<{ specName: string }>(address, question, [], {
        headers,
        isQuestion: true,
      })
      return nameChain(specName)
    },
  })
  return askJsonRpc(address, method, params, {
    headers,
    isQuestion: !method.startsWith('author_'),
  })
}

/** `Timestamp.Now` */
const TIME = '0xf0c365c3cf59d671eb72da0e7a4113c49f1f0515f462cdcf84e0f1d6045dfcbb'

/** The newest block without a height. */
export async function getBlockInfo(context: CoinApiContext, height?: number): Promise<BlockInfo> {
  const params = height === undefined ? [] : [height]
  const hash = await askNode<string | null>(context, 'chain_getBlockHash', params)
  if (!hash) throw new Error(`The node has no block ${height}`)
  const [{ number, parentHash }, time] = await Promise.all([
    askNode<{ number: string; parentHash: string }>(context, 'chain_getHeader', [hash]),
    askNode<string | null>(context, 'state_getStorage', [TIME, hash]),
  ])
  const found = Number(number)
  return {
    height: found,
    hash,
    time: new Date(readLittleEndian(time ?? '0x')),
    ...(found > 0 && { parent: { height: found - 1, hash: parentHash } }),
  }
}

const readLittleEndian = (hex: string): number =>
  Number(`0x0${(hex.slice(2).match(/../g) ?? []).reverse().join('')}`)

/** No other chain can take its place any more. */
export async function getFinalizedBlock(
  context: CoinApiContext,
): Promise<{ height: number; hash: string }> {
  const hash = await askNode<string>(context, 'chain_getFinalizedHead')
  const { number } = await askNode<{ number: string }>(context, 'chain_getHeader', [hash])
  return { height: Number(number), hash }
}
