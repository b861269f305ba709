import { HDNodeWallet, parseEther, Transaction, type Wallet } from 'ethers'
import { expect, test } from 'vitest'
import { TEST_MNEMONIC } from '#sandbox/device/test-keys.ts'
import { oddTokens } from '#sandbox/families/evm/chain/chain-rows.ts'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { node as nodeService } from '#sandbox/families/evm.ts'
import {
  getTestConfig,
  openTestAccount,
  requests,
  serveTestChains,
} from '../testing/test-chains.ts'
import { TransactionType } from '../transaction.ts'
import { getNodeApi } from './get-node-api.ts'

serveTestChains()
const logger = () => undefined
const stranger = '0x000000000000000000000000000000000000dEaD'
const GWEI = 10n ** 9n
const nodeOf = (currencyId: string, changes?: object) =>
  getNodeApi(getTestConfig(currencyId, changes), logger)

async function signPayment(wallet: Wallet, chainId: number, nonce: number, changes: object = {}) {
  const price = { maxFeePerGas: 60n * GWEI, maxPriorityFeePerGas: GWEI, gasLimit: 60_000n }
  return wallet.signTransaction({
    to: stranger,
    value: 7n,
    chainId,
    nonce,
    type: 2,
    ...price,
    ...changes,
  })
}

// One chain behind the maker's explorer, one rollup and one chain behind a JSON-RPC node.
test.each([
  ['ethereum', 1],
  ['base', 8453],
  ['monad', 143],
])('%s: a payment is sent, found, and its block read', async (currencyId, chainId) => {
  const chain = await findChain(currencyId)
  const node = nodeOf(currencyId)
  const wallet = await openTestAccount(currencyId, parseEther('1'))
  expect(await node.getCoinBalance(wallet.address)).toBe(parseEther('1'))
  expect(await node.getTransactionCount(wallet.address)).toBe(0)
  const gas = await node.getGasEstimation(wallet.address, { recipient: stranger, amount: 7n })
  expect(gas).toBe(21_000n)

  const signed = await signPayment(wallet, chainId, 0)
  const { hash } = Transaction.from(signed)
  const options = { mevProtected: false }
  expect(await node.broadcastTransaction(signed, options)).toBe(hash)
  expect(await node.getTransactionState(String(hash))).toBe('pending')
  await chain.mine()
  expect(await node.getTransactionState(String(hash))).toBe('confirmed')
  expect(await node.getTransactionState(`0x${'1'.repeat(64)}`)).toBe('unknown')

  const latest = await node.getBlockByHeight('latest')
  expect(latest).toMatchObject({ height: chain.getHeight(), transactionHashes: [hash] })
  expect(await node.getBlockByHeight(latest.height)).toEqual(latest)
  const found = await node.getTransaction(String(hash))
  expect(found).toMatchObject({
    blockHeight: latest.height,
    nonce: 0,
    value: 7n,
    gasUsed: 21_000n,
    status: 1,
  })
  const spent = found.gasUsed * found.gasPrice + (found.l1Fee ?? 0n) + 7n
  expect(await node.getCoinBalance(wallet.address)).toBe(parseEther('1') - spent)
})

test('both kinds of trace tell the same', async () => {
  const node = nodeOf('ethereum')
  const chain = await findChain('ethereum')
  const { address } = await openTestAccount('ethereum', 1n)
  const [token] = chain.row.tokens
  await chain.payToken(token?.contractAddress ?? '', address, 5n)
  await chain.mine()
  const height = chain.getHeight()
  const traces = await node.traceBlockErigon?.(height)
  expect(traces).toMatchObject([{ traceAddress: [], failed: false, call: { type: 'call' } }])
  expect(await node.traceBlockGeth?.(height)).toEqual(traces)
  const [receipt] = (await node.getBlockReceipts?.(height)) ?? []
  const moved = { asset: { assetReference: token?.contractAddress }, to: address, value: 5n }
  expect(receipt?.erc20Transfers).toMatchObject([moved])
})

test.each([
  ['the explorer', {}, 1],
  ['one contract', { node: { type: 'external' } }, 1],
  ['batches', { node: { type: 'external' }, multicall: null }, 3],
])('balances of 300 tokens come from %s in a few requests', async (_from, changes, most) => {
  const multicall = '0xcA11bde05977b3631167028862bE2a173976CA11'
  const node = nodeOf('ethereum', { multicall, ...changes })
  const { address } = HDNodeWallet.fromPhrase(TEST_MNEMONIC, '', "m/44'/60'/1'/0/0")
  // Where no contract is, nothing answers.
  const silent = Array.from(
    { length: 297 },
    (_, index) => `0x${index.toString(16).padStart(40, '5')}`,
  )
  const held = oddTokens.map(({ contractAddress }) => contractAddress)
  requests.length = 0
  const balances = await node.getTokenBalances(address, [...silent, ...held])
  expect(requests.length).toBeLessThanOrEqual(most)
  expect([...balances]).toEqual(held.map(token => [token.toLowerCase(), 2n ** 256n - 1n]))
})

test('a payment whose answer was lost counts as taken, one that was refused does not', async () => {
  const node = nodeOf('monad')
  const wallet = await openTestAccount('monad', parseEther('1'))
  const signed = await signPayment(wallet, 143, 0)
  nodeService.controls.lostAnswers = 1
  // The bridge looks for it only after an error of the network.
  await expect(node.broadcastTransaction(signed)).rejects.toMatchObject({ name: 'TalisoAPI5xx' })
  const hash = Transaction.from(signed).hash
  expect(await node.broadcastTransaction(signed)).toBe(hash)

  const refused = node.broadcastTransaction(
    await signPayment(wallet, 143, 1, { value: parseEther('2') }),
  )
  await expect(refused).rejects.toMatchObject({
    name: 'RpcRefusalError',
    message: expect.stringContaining('insufficient funds'),
  })
})

test('prices follow the market, within the limits of the chain', async () => {
  const type = TransactionType.eip1559
  const market = await nodeOf('monad').getFeeData({ type })
  const base = (await findChain('monad')).getBaseFee()
  expect(market).toMatchObject({ gasPrice: null })
  expect([market.maxPriorityFeePerGas, market.maxFeePerGas].map(String)).toEqual([
    String(GWEI),
    String(2n * base + GWEI),
  ])
  const dear = nodeOf('monad', { minGasPrice: Number(90n * GWEI) })
  expect(String((await dear.getFeeData({ type })).maxPriorityFeePerGas)).toBe(String(90n * GWEI))
  const legacy = await nodeOf('monad', { forceLegacyTransactions: true }).getFeeData({ type })
  expect(legacy).toMatchObject({ maxFeePerGas: null, maxPriorityFeePerGas: null })
  expect(String(legacy.gasPrice)).toBe(String(base + GWEI))
})
