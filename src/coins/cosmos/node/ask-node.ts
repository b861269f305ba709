import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { askLcd, askWholeLcdList } from '#core/generic-bridge/reading/cosmos-lcd.ts'
import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber, plainNumber } from '#core/network/answer-fields.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { checkChain } from '#core/network/right-chain.ts'
import { type CosmosConfig, getCosmosChain, nameChain } from '../config.ts'

/** Where a node of the chain answers. */
export async function getLcd({ currencyId, config }: CoinApiContext): Promise<string> {
  const { lcd }: CosmosConfig = await config()
  await checkChain({
    address: lcd,
    expected: nameChain(currencyId, getCosmosChain(currencyId).chainId),
    askNode: async () => nameChain(currencyId, (await readNodeInfo(lcd)).chainId),
  })
  return lcd
}

type Params = Parameters<typeof askLcd>[3]

export const askNode = async <Schema extends z.ZodType>(
  context: CoinApiContext,
  schema: Schema,
  path: string,
  params?: Params,
): Promise<z.infer<Schema>> => askLcd(await getLcd(context), schema, path, params)

export const askWholeList = async <Item>(
  context: CoinApiContext,
  schema: Parameters<typeof askWholeLcdList<Item>>[1],
  path: string,
): Promise<Item[]> => askWholeLcdList(await getLcd(context), schema, path)

/** `null` would become the year 1970. */
export const time = z.string().pipe(z.coerce.date())

const latestBlock = z.object({
  block_id: z.object({ hash: z.string() }),
  block: z.object({ header: z.object({ height: plainNumber, time }) }),
})

export async function getLatestBlock(context: CoinApiContext): Promise<BlockInfo> {
  const path = '/cosmos/base/tendermint/v1beta1/blocks/latest'
  const { block, block_id } = await askNode(context, latestBlock, path)
  return { ...block.header, hash: block_id.hash }
}

const nodeInfo = z.object({
  default_node_info: z.object({ network: z.string().min(1) }),
  application_version: z.object({ cosmos_sdk_version: z.string().nullish() }).nullish(),
})

export type NodeInfo = {
  chainId: string
  /** The second number of the version of the chain's framework; the first is 0. */
  version: number
}

const readNodeInfo = createAsyncCache(async (lcd: string): Promise<NodeInfo> => {
  const path = '/cosmos/base/tendermint/v1beta1/node_info'
  const { default_node_info, application_version } = await askLcd(lcd, nodeInfo, path)
  const [, version] = /^v?0\.(\d+)/.exec(application_version?.cosmos_sdk_version ?? '') ?? []
  // A wrong guess is refused by the node: a new one refuses the old questions, too.
  return { chainId: default_node_info.network, version: Number(version ?? Infinity) }
})

export const getNodeInfo = async (context: CoinApiContext): Promise<NodeInfo> =>
  readNodeInfo(await getLcd(context))

export type ChainAccount = { number: bigint; sequence: bigint }

const baseAccount = z.object({
  account_number: exactNumber,
  sequence: exactNumber,
})

/** An address that nobody has paid yet has no account. */
export async function findAccount(
  context: CoinApiContext,
  address: string,
): Promise<ChainAccount | undefined> {
  const path = `/cosmos/auth/v1beta1/accounts/${address}`
  const answer = await findOnService(askNode(context, z.looseObject({}), path))
  if (!answer) return undefined
  const { account_number: number, sequence } = baseAccount.parse(findBase(answer))
  return { number, sequence }
}

/** Accounts with a schedule, and those with Ethereum's keys, lie around the usual ones. */
function findBase(answer: unknown): unknown {
  if (!(answer instanceof Object) || 'account_number' in answer) return answer
  return Object.values(answer)
    .filter(part => part instanceof Object)
    .map(findBase)
    .find(found => found !== undefined)
}

const balance = z.object({ balance: z.object({ amount: exactNumber }) })

export async function getBankBalance(
  context: CoinApiContext,
  address: string,
  denom: string,
): Promise<bigint> {
  const path = `/cosmos/bank/v1beta1/balances/${address}/by_denom`
  return (await askNode(context, balance, path, { denom })).balance.amount
}
