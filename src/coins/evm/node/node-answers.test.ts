import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setNetworkConfig } from '#core/network/network.ts'
import type { EvmCurrencyConfig } from '../config.ts'
import { getTestConfig } from '../testing/test-chains.ts'
import { decodeErc20TransfersFromLogs } from './erc20-transfers.ts'
import { getNodeApi, validateNodeSources } from './get-node-api.ts'

// What the sandbox's node never says, but others do.

type Answers = Record<string, unknown>
const logger = vi.fn()
const unsupported = { error: { code: -32601, message: 'the method does not exist' } }
/** Some nodes refuse the request itself, and say the reason in its body. */
const refused = { error: { code: -32601, message: 'no' }, status: 400 }
const hash = `0x${'a'.repeat(64)}`
const own = `0x${'1'.repeat(40)}`

let asked: string[] = []
let lists = 0
let mostLists = Infinity
function answerWith(changes: Answers, status = 200): void {
  // Longer than anybody waits for a busy service.
  const headers = { 'Retry-After': '3600' }
  const answers: Answers = { eth_chainId: '0x8f', ...changes }
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const { searchParams } = new URL(url)
    const reply = (method: string, id?: unknown) => {
      asked.push(method)
      const given = answers[method]
      const answer = given instanceof Function ? given() : given
      const isError = answer instanceof Object && 'error' in answer
      return { jsonrpc: '2.0', id, ...(isError ? answer : { result: answer ?? null }) }
    }
    const action = searchParams.get('action')
    if (action) return Response.json(reply(action), { status, headers })
    const body = JSON.parse(new TextDecoder().decode(init.body as Uint8Array))
    const answer = ({ method, id }: { method: string; id: number }) => reply(method, id)
    if (!Array.isArray(body)) {
      const told = answer(body)
      return Response.json(told, { status: Object(told).status ?? status, headers })
    }
    lists++
    return lists > mostLists
      ? Response.json({ error: { code: -32600, message: 'invalid request' } }, { status: 400 })
      : Response.json(body.map(answer), { status, headers })
  })
}
beforeEach(() => {
  asked = []
  lists = 0
  mostLists = Infinity
  setNetworkConfig({ getCallsRetry: 0 })
})
afterEach(() => {
  vi.unstubAllGlobals()
  setNetworkConfig({ getCallsRetry: 2 })
})

const nodeWith = (changes: Partial<EvmCurrencyConfig> = {}) =>
  getNodeApi(getTestConfig('monad', changes), logger)

test.each<[string, Answers, string[]]>([
  [
    'the mean of what others pay',
    { eth_feeHistory: { baseFeePerGas: ['0x64', '0x6e'], reward: [['0x2'], ['0x4'], ['0x7']] } },
    ['4', '224'],
  ],
  [
    "the node's own advice",
    { eth_feeHistory: unsupported, eth_maxPriorityFeePerGas: '0x9' },
    ['9', '209'],
  ],
  [
    "a refusing node's own advice",
    { eth_feeHistory: refused, eth_maxPriorityFeePerGas: '0x9' },
    ['9', '209'],
  ],
  [
    'a tenth of the base fee',
    { eth_feeHistory: unsupported, eth_maxPriorityFeePerGas: unsupported },
    ['10', '210'],
  ],
])('a tip is %s', async (_tip, answers, expected) => {
  answerWith({ eth_getBlockByNumber: { baseFeePerGas: '0x64' }, ...answers })
  const { maxPriorityFeePerGas, maxFeePerGas } = await nodeWith().getFeeData({ type: 2 })
  expect([maxPriorityFeePerGas, maxFeePerGas].map(String)).toEqual(expected)
})

test('a chain without a base fee has one price', async () => {
  answerWith({ eth_getBlockByNumber: {}, eth_gasPrice: '0x5' })
  const { gasPrice, maxFeePerGas } = await nodeWith().getFeeData({ type: 2 })
  expect([String(gasPrice), maxFeePerGas]).toEqual(['5', null])
})

test('receipts of a block: all of them, or none', async () => {
  answerWith({ eth_getBlockReceipts: unsupported })
  await expect(nodeWith().getBlockReceipts?.(5)).rejects.toMatchObject({
    name: 'RpcMethodUnsupportedError',
    method: 'eth_getBlockReceipts',
  })
  const whole = { transactionHash: hash, gasUsed: '0x1', status: '0x1', logs: [] }
  answerWith({ eth_getBlockReceipts: [whole, { ...whole, gasUsed: 'much' }] })
  await expect(nodeWith().getBlockReceipts?.(5)).rejects.toThrow('response at index 1')
})

test('who is too busy for long is not asked again', async () => {
  answerWith({}, 429)
  const busy = { name: 'ExplorerRateLimitError' }
  await expect(nodeWith().getCoinBalance(own)).rejects.toMatchObject(busy)
  expect(asked).toHaveLength(1)
  // Nor does an account lose its tokens by it.
  await expect(nodeWith().getTokenBalances(own, [own])).rejects.toMatchObject(busy)
  answerWith({ eth_call: { error: { code: -32005, message: 'limit exceeded' } } })
  vi.useFakeTimers()
  const refused = expect(nodeWith().getTokenBalances(own, [own])).rejects.toMatchObject(busy)
  await vi.advanceTimersByTimeAsync(20_000)
  await refused
  vi.useRealTimers()
})

test('of a list, only what was too much is asked again', async () => {
  const tooMuch = { error: { code: -32000, message: 'Request limit reached' } }
  const balances = ['0x5', tooMuch, '0x6']
  answerWith({ eth_getBalance: () => balances.shift() })
  vi.useFakeTimers()
  const node = nodeWith()
  const reading = Promise.all([own, hash].map(address => node.getCoinBalance(address)))
  await vi.advanceTimersByTimeAsync(1500)
  expect(await reading).toEqual([5n, 6n])
  vi.useRealTimers()
})

test('a node that takes no lists of questions is asked one by one, and for no second list', async () => {
  mostLists = 0
  answerWith({ eth_getBalance: '0x5' })
  const node = nodeWith({ node: { type: 'external', uri: 'https://no-lists.test' } })
  const read = () => Promise.all([own, hash].map(address => node.getCoinBalance(address)))
  expect(await read()).toEqual([5n, 5n])
  expect(await read()).toEqual([5n, 5n])
  expect(lists).toBe(1)
})

test('a node of another chain is refused, until it is the right one', async () => {
  answerWith({ eth_chainId: '0x89', eth_getBalance: '0x5' })
  const node = nodeWith({ node: { type: 'external', uri: 'https://other-chain.test' } })
  await expect(node.getCoinBalance(own)).rejects.toMatchObject({
    name: 'WrongChainNode',
    expected: 'Monad (chain 143)',
    found: 'Polygon (chain 137)',
  })
  expect(asked).not.toContain('eth_getBalance')
  answerWith({ eth_getBalance: '0x5' })
  expect(await node.getCoinBalance(own)).toBe(5n)
})

test('a public explorer can stand in for the node', async () => {
  const block = { hash, number: '0x5', timestamp: '0x10', parentHash: hash, transactions: [hash] }
  const sent = {
    hash,
    from: own,
    to: null,
    value: '0x2',
    nonce: '0x1',
    blockNumber: '0x5',
    input: '0x',
  }
  const receipt = { transactionHash: hash.toUpperCase(), gasUsed: '0x3', status: '0x1', logs: [] }
  answerWith({
    eth_getBlockByNumber: block,
    eth_getTransactionByHash: sent,
    eth_getTransactionReceipt: receipt,
  })
  const proxy = nodeWith({ nodeSources: ['explorer-proxy'] })
  expect(await proxy.getBlockByHeight(5)).toMatchObject({ height: 5, timestamp: 16_000 })
  await expect(proxy.getBlockByHeight(6)).rejects.toThrow('no answer')
  expect(await proxy.getTransaction(hash)).toMatchObject({ hash, gasUsed: 3n, status: 1 })
  await expect(proxy.getCoinBalance(own)).rejects.toThrow('getCoinBalance: not supported by')

  answerWith({
    eth_getBlockByNumber: { ...block, transactions: [] },
    eth_getTransactionByHash: { ...sent, nonce: undefined },
    eth_getTransactionReceipt: { ...receipt, status: undefined },
  })
  expect(await proxy.getBlockByHeight(5)).not.toHaveProperty('transactionHashes')
  await expect(proxy.getTransaction(hash)).rejects.toThrow('no answer')
  answerWith({
    eth_getBlockByNumber: { ...block, transactions: ['coinbase'] },
    eth_getTransactionByHash: sent,
    eth_getTransactionReceipt: { ...receipt, status: undefined },
  })
  await expect(proxy.getBlockByHeight(5)).rejects.toThrow('no answer')
  expect(await proxy.getTransaction(hash)).toMatchObject({ hash, status: null })

  expect(() => validateNodeSources([])).toThrow('at least one source')
  expect(() => validateNodeSources(['node', 'node'])).toThrow('duplicate source "node"')
  expect(() => validateNodeSources(['oracle'])).toThrow('invalid source "oracle"')
})

test('tokens move where the logs of a contract say so', () => {
  const topic = (address: string) => `0x${address.slice(2).padStart(64, '0')}`
  const other = `0x${'2'.repeat(40)}`
  const transfer = '0xddf252ad1be2c89b69c2b068fc378daa952ba7f163c4a11628f55a4df523b3ef'
  const deposit = '0xe1fffcc4923d04b559f4d29a8bfc6cda04eb5b0d3c460751c2402c5c5cc9109c'
  const address = `0x${'3'.repeat(40)}`
  const moved = { address, data: '0x05', topics: [transfer, topic(own), topic(other)] }
  const logs = [
    moved,
    { address, data: '0x06', topics: [deposit, topic(own)] },
    { ...moved, topics: moved.topics.slice(0, 2) },
    { ...moved, data: '0x' },
    { ...moved, address: '0xfffffffffffffffffffffffffffffffffffffffe' },
  ]
  expect(decodeErc20TransfersFromLogs(logs, logger)).toEqual([
    { asset: { type: 'erc20', assetReference: address }, from: own, to: other, value: 5n },
    { asset: { type: 'erc20', assetReference: address }, from: '', to: own, value: 6n },
  ])
})
