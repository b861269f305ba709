import { readTogether } from '#core/generic-bridge/reading/chain-balances.ts'
import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { askJsonRpc, NodeRefusal } from '#core/network/json-rpc.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { readIconConfig } from '../config.ts'

/** Amounts and all other numbers are hexadecimal. */
export async function askNode<Result>(
  context: CoinApiContext,
  method: string,
  params: object = {},
): Promise<Result> {
  const { node } = await readIconConfig(context)
  try {
    const isQuestion = method !== 'icx_sendTransaction'
    return await askJsonRpc<Result>(node, method, params, { isQuestion })
  } catch (error) {
    // Nodes give their refusals the status of a failure, and that must not pass for no answer.
    const { error: refusal } = (isHttpError(error) && (error.body as Refused)) || {}
    if (!refusal) throw error
    const { message, code } = refusal
    throw new NodeRefusal(message, { code, data: undefined, reason: undefined })
  }
}

type Refused = { error?: { code: number; message: string } } | undefined

/** They belong to the network itself. */
const contracts = {
  system: `cx${'0'.repeat(40)}`,
  governance: `cx${'1'.padStart(40, '0')}`,
}

const call = <Result>(
  context: CoinApiContext,
  to: keyof typeof contracts,
  method: string,
  params?: object,
) =>
  askNode<Result>(context, 'icx_call', {
    to: contracts[to],
    dataType: 'call',
    data: { method, ...(params && { params }) },
  })

export async function fetchLastBlock(context: CoinApiContext): Promise<BlockInfo> {
  type Block = { height: number; block_hash: string; time_stamp: number }
  const { height, block_hash, time_stamp } = await askNode<Block>(context, 'icx_getLastBlock')
  return { height, hash: block_hash, time: new Date(time_stamp / 1000) }
}

type Stakes = { stake: string; unstakes?: { unstake: string }[] }

/** What can be sent, and what is staked or on its way back from there. */
export async function fetchFunds(context: CoinApiContext, address: string) {
  const readFree = async () =>
    exactNumber.parse(await askNode<string>(context, 'icx_getBalance', { address }))
  const readStaked = async () => {
    const { stake, unstakes = [] } = await call<Stakes>(context, 'system', 'getStake', { address })
    const parts = [stake, ...unstakes.map(({ unstake }) => unstake)]
    return parts.reduce((sum, part) => sum + exactNumber.parse(part), 0n)
  }
  const { free, bound: staked } = await readTogether(readFree, readStaked)
  return { free, staked }
}

/** How many steps a payment takes, and what each one costs. */
export async function fetchStepCosts(context: CoinApiContext) {
  const [{ default: steps }, price] = await Promise.all([
    call<{ default: string }>(context, 'governance', 'getStepCosts'),
    call<string>(context, 'governance', 'getStepPrice'),
  ])
  return { steps: exactNumber.parse(steps), price: exactNumber.parse(price) }
}
