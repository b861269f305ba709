import { bytesToHex } from '@ethereumjs/util'
import type { ChainBlock } from '../chain/chain.ts'
import { type Hex, toQuantity } from '../chain/hex.ts'
import type { Call } from '../chain/machine.ts'
import type { OpenedChain } from '../chain/open-chain.ts'
import { RefusedRequest } from '../chain/refusals.ts'
import {
  describeBlock,
  describeCallTree,
  describeReceipt,
  describeTransaction,
  listTraces,
} from './node-answers.ts'

export type NodeView = {
  chain: OpenedChain
  /** The newest block that this node knows. */
  head: number
}
type Method = (view: NodeView, ...params: never[]) => unknown
type CallRequest = Partial<Record<'from' | 'to' | 'data' | 'input' | 'value' | 'gas', Hex>>
type Tag = string | undefined

const TIP = 10n ** 9n

export const nodeMethods: Record<string, Method> = {
  web3_clientVersion: () => 'Sandbox/1.0.0',
  net_version: ({ chain }) => String(chain.row.chainId),
  eth_chainId: ({ chain }) => toQuantity(chain.row.chainId),
  eth_blockNumber: ({ head }) => toQuantity(head),
  eth_gasPrice: ({ chain }) => toQuantity(chain.getBaseFee() + TIP),
  eth_maxPriorityFeePerGas: () => toQuantity(TIP),

  async eth_getBalance({ chain, head }, address: Hex, tag: Tag) {
    return toQuantity((await chain.getAccount(address, heightOf(tag, head))).balance)
  },
  async eth_getTransactionCount({ chain, head }, address: Hex, tag: Tag) {
    if (tag === 'pending') return toQuantity(await chain.getNextNonce(address))
    return toQuantity((await chain.getAccount(address, heightOf(tag, head))).nonce)
  },
  async eth_getCode({ chain, head }, address: Hex, tag: Tag) {
    return bytesToHex(await chain.getCode(address, heightOf(tag, head)))
  },
  async eth_call({ chain, head }, request: CallRequest, tag: Tag) {
    const { failed, output, error } = await chain.call(readCall(request), heightOf(tag, head))
    if (failed) throw refusalOf(output, error)
    return output
  },
  eth_estimateGas: ({ chain }, request: CallRequest) => estimateGas(chain, readCall(request)),

  eth_feeHistory({ chain, head }, count: Hex | number, tag: Tag, percentiles: number[] = []) {
    const newest = heightOf(tag, head)
    const oldest = Math.max(0, newest - Number(count) + 1)
    const blocks = chain.listBlocks().slice(oldest, newest + 1)
    const fees = [...blocks.map(({ baseFee }) => baseFee), chain.getBaseFee()]
    return {
      oldestBlock: toQuantity(oldest),
      baseFeePerGas: fees.map(toQuantity),
      gasUsedRatio: blocks.map(() => 0.5),
      reward: blocks.map(() => percentiles.map(() => toQuantity(TIP))),
    }
  },

  eth_getBlockByNumber({ chain, head }, tag: Tag, isWhole = false) {
    const block = findBlock(chain, heightOf(tag, head), head)
    return block ? describeBlock(block, isWhole) : null
  },
  eth_getBlockByHash({ chain, head }, hash: Hex, isWhole = false) {
    const found = chain.listBlocks().find(block => block.hash === hash && block.height <= head)
    return found ? describeBlock(found, isWhole) : null
  },
  eth_getBlockReceipts({ chain, head }, tag: Tag) {
    return findBlock(chain, heightOf(tag, head), head)?.entries.map(describeReceipt) ?? null
  },
  trace_block({ chain, head }, tag: Tag) {
    const block = findBlock(chain, heightOf(tag, head), head)
    return block ? listTraces(block) : null
  },
  debug_traceBlockByNumber({ chain, head }, tag: Tag) {
    const entries = findBlock(chain, heightOf(tag, head), head)?.entries ?? []
    return entries.map(({ hash, outcome }) => ({
      txHash: hash,
      result: describeCallTree(outcome.calls),
    }))
  },

  eth_getTransactionByHash(view, hash: Hex) {
    const found = findEntry(view, hash) ?? view.chain.findWaiting(hash)
    return found ? describeTransaction(found) : null
  },
  eth_getTransactionReceipt(view, hash: Hex) {
    const entry = findEntry(view, hash)
    return entry ? describeReceipt(entry) : null
  },
  eth_sendRawTransaction: ({ chain }, signed: Hex) => chain.send(signed),
}

function findEntry({ chain, head }: NodeView, hash: Hex) {
  const entry = chain.findEntry(hash)
  return entry && entry.block.height <= head ? entry : undefined
}

function findBlock(chain: OpenedChain, height: number, head: number): ChainBlock | undefined {
  return height <= head ? chain.listBlocks()[height] : undefined
}

function heightOf(tag: Tag, head: number): number {
  if (tag === 'earliest') return 0
  return tag?.startsWith('0x') ? Number(tag) : head
}

function readCall({ from, to, data, input, value, gas }: CallRequest): Call {
  return {
    from,
    to: to ?? undefined,
    data: input ?? data,
    value: BigInt(value ?? 0),
    ...(gas && { gas: BigInt(gas) }),
  }
}

/** The least gas with which it works; nodes estimate nothing that the sender cannot pay. */
export async function estimateGas(chain: OpenedChain, call: Call): Promise<Hex> {
  const { balance } = await chain.getAccount(
    call.from ?? '0x0000000000000000000000000000000000000000',
  )
  if ((call.value ?? 0n) > balance) throw new RefusedRequest('insufficient funds for transfer')
  const whole = await chain.call(call)
  if (whole.failed) throw refusalOf(whole.output, whole.error)
  let tooLittle = whole.gasUsed - 1n
  // A call hands on 63 of 64 parts of its gas.
  let enough = ((whole.gasUsed + whole.gasRefund + 2300n) * 64n) / 63n
  const isEnough = async (gas: bigint) => !(await tryCall(chain, { ...call, gas }))?.failed
  if (await isEnough(whole.gasUsed)) return toQuantity(whole.gasUsed)
  while (tooLittle + 1n < enough) {
    const middle = (tooLittle + enough) / 2n
    if (await isEnough(middle)) enough = middle
    else tooLittle = middle
  }
  return toQuantity(enough)
}

/** Gas that does not even cover the transaction itself ends in an error, not in an outcome. */
const tryCall = (chain: OpenedChain, call: Call) => chain.call(call).catch(() => ({ failed: true }))

function refusalOf(output: Hex, error = 'failed'): RefusedRequest {
  if (error !== 'revert') return new RefusedRequest(error)
  const reason = readReason(output)
  return new RefusedRequest(`execution reverted${reason ? `: ${reason}` : ''}`, 3, output)
}

/** The text that a contract gave up with. */
function readReason(output: Hex): string {
  if (!output.startsWith('0x08c379a0')) return ''
  const length = Number(`0x${output.slice(74, 138)}`)
  return Buffer.from(output.slice(138, 138 + length * 2), 'hex').toString()
}
