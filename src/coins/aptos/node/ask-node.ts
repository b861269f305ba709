import { z } from 'zod'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { plainNumber } from '#core/network/answer-fields.ts'
import { network } from '#core/network/network.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { requireChain } from '#core/network/right-chain.ts'
import { getChainId, getServiceUrl } from './networks.ts'

type Context = Pick<CoinApiContext, 'currencyId'>

/** The body is a signed transaction in the chain's own form. */
const SIGNED_TRANSACTION = 'application/x.aptos.signed_transaction+bcs'

export const APT = '0x1::aptos_coin::AptosCoin'

export async function getFromNode<Data>({ currencyId }: Context, path: string): Promise<Data> {
  return (await network<Data>({ url: getServiceUrl(currencyId, 'node') + path })).data
}

export async function postSigned<Data>(
  { currencyId }: Context,
  path: string,
  signed: Uint8Array,
  { isQuestion = false } = {},
): Promise<Data> {
  const { data } = await network<Data>({
    method: 'POST',
    url: getServiceUrl(currencyId, 'node') + path,
    headers: { 'Content-Type': SIGNED_TRANSACTION },
    data: signed,
    isQuestion,
  })
  return data
}

/** Asks a function of the chain's own code. Its numbers come as texts. */
export async function view(
  { currencyId }: Context,
  name: string,
  args: string[],
  typeArguments: string[] = [],
): Promise<[string, ...string[]]> {
  const { data } = await network({
    method: 'POST',
    url: `${getServiceUrl(currencyId, 'node')}/view`,
    data: { function: name, type_arguments: typeArguments, arguments: args },
    isQuestion: true,
  })
  return results.parse(data) as [string, ...string[]]
}

/** Nothing would read as 0. */
const results = z.tuple([z.unknown()], z.unknown())

/** The number of the account's next transaction. */
export async function getSequence(context: Context, address: string): Promise<bigint> {
  const account = await findOnService(
    getFromNode<{ sequence_number: string }>(context, `/accounts/${address}`),
  )
  // Perhaps nobody has paid to it yet.
  return BigInt(account?.sequence_number ?? 0)
}

export type NodeBlock = { block_height: string; block_hash: string; block_timestamp: string }

const nodeState = z.object({ block_height: plainNumber, chain_id: z.number().nullish() })

export async function getNewestBlock(context: Context): Promise<NodeBlock> {
  const { block_height: height, chain_id: id } = nodeState.parse(await getFromNode(context, ''))
  requireChain(
    `Aptos chain ${getChainId(context.currencyId)}`,
    id ? `Aptos chain ${id}` : undefined,
  )
  return getFromNode(context, `/blocks/by_height/${height}`)
}

/** The chain counts in microseconds. */
export const toDate = (timestamp: string | bigint): Date => new Date(Number(timestamp) / 1000)
