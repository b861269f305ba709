import { Contract, parseEther, Wallet } from 'ethers'
import { erc20Abi } from 'viem'
import { afterEach, expect, test, vi } from 'vitest'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { SandboxProvider } from '#sandbox/families/evm/services/public-provider.ts'
import { node as nodeService } from '#sandbox/families/evm.ts'
import type { EvmCurrencyConfig } from '../config.ts'
import { getTestConfig, openTestAccount, serveTestChains } from '../testing/test-chains.ts'
import type { HistoryPage } from './explorer-api.ts'
import { getExplorerApi } from './get-explorer-api.ts'
import { fetchScanList } from './scan-lists.ts'

serveTestChains()
const logger = vi.fn()
const stranger = '0x000000000000000000000000000000000000dEaD'
const tokens = {
  ethereum: '0xA0b86991c6218b36c1d19D4a2e9Eb0cE3606eB48',
  base: '0x833589fCD6eDb6E08f4c7C32D4f71b54bdA02913',
}

async function readPages(config: EvmCurrencyConfig, address: string, limit?: number) {
  const explorer = getExplorerApi(config)
  const pages: HistoryPage[] = []
  let cursor = ''
  do {
    const order = 'desc' as const
    const page = await explorer.getOperations(config, logger, { address, cursor, limit, order })
    pages.push(page)
    cursor = page.nextPagingToken
  } while (cursor)
  return pages
}
const listAll = (pages: HistoryPage[]) =>
  pages.flatMap(page => [
    ...page.lastCoinOperations,
    ...page.lastTokenOperations,
    ...page.lastInternalOperations,
  ])

// Through the maker's explorer, and through the lists of a public one.
test.each([
  ['ethereum', 1, [1, 2, 5]],
  ['base', 8453, [1, 2, 5]],
] as const)('%s: pages of any size tell the same, and all of it', async (currencyId, id, sizes) => {
  const chain = await findChain(currencyId)
  const plain = await openTestAccount(currencyId, parseEther('1'))
  const wallet = plain.connect(new SandboxProvider(nodeService, currencyId, id))
  const token = new Contract(tokens[currencyId], erc20Abi, wallet)
  const transfer = token.getFunction('transfer')
  // Blocks with more transactions than a page holds, and some with nothing but tokens.
  for (let count = 0; count < 4; count++)
    await chain.payToken(tokens[currencyId], wallet.address, 9n)
  await chain.mine()
  await wallet.sendTransaction({ to: stranger, value: 5n })
  await wallet.sendTransaction({ to: wallet.address, value: 6n })
  await transfer.send(stranger, 8n)
  await wallet.sendTransaction({
    to: tokens[currencyId],
    value: 0n,
    data: '0xa9059cbb',
    gasLimit: 90_000n,
  })
  await chain.pay({ to: wallet.address, value: 7n })
  await chain.mine()
  await transfer.send(wallet.address, 3n)
  await chain.mine()

  const config = getTestConfig(currencyId)
  const whole = listAll(await readPages(config, wallet.address))
  const sum = (type: string) =>
    whole
      .filter(({ asset }) => (asset.type === 'native') === (type === 'native'))
      .reduce((total, one) => total + (one.type === 'IN' ? one.value : -one.value), 0n)
  const feeByHash = new Map(
    whole.filter(({ tx }) => tx.feesPayer === wallet.address).map(({ tx }) => [tx.hash, tx.fees]),
  )
  const fees = [...feeByHash.values()].reduce((total, fee) => total + fee, 0n)
  expect(feeByHash.size).toBe(5)
  expect(sum('native') - fees).toBe(await wallet.provider?.getBalance(wallet.address))
  expect(sum('token')).toBe(await token.getFunction('balanceOf')(wallet.address))
  expect(whole.filter(({ tx }) => tx.failed)).toMatchObject([{ type: 'FEES', value: 0n }])

  const ids = whole.map(one => `${one.id} ${one.type}`).sort()
  for (const size of sizes) {
    const paged = listAll(await readPages(config, wallet.address, size))
    expect(paged.map(one => `${one.id} ${one.type}`).sort(), `pages of ${size}`).toEqual(ids)
  }
})

test('a chain that takes another branch between two pages hides nothing', async () => {
  const chain = await findChain('ethereum')
  const { address } = await openTestAccount('ethereum', 10n)
  await chain.mine()
  const lost = await chain.pay({ to: address, value: 20n })
  await chain.mine()
  const config = getTestConfig('ethereum')
  const explorer = getExplorerApi(config)
  const first = await explorer.getOperations(config, logger, { address, limit: 1 })
  expect(first.lastCoinOperations).toMatchObject([{ value: 20n, tx: { hash: lost } }])
  await chain.reorganise(1, [lost])
  const request = { address, limit: 5, cursor: first.nextPagingToken }
  const rest = await explorer.getOperations(config, logger, request)
  expect(rest).toMatchObject({ lastCoinOperations: [{ value: 10n }], nextPagingToken: '' })
  await expect(
    explorer.getOperations(config, logger, { address, limit: 5, cursor: ':0x12' }),
  ).rejects.toThrow('Invalid taliso explorer cursor: :0x12')
})

test('a payment that waits for its block does not end the history', async () => {
  const served = fetch
  const record = { hash: '0x1', nonce_value: 1, value: '5', from: stranger, to: stranger }
  const block = { height: 9, time: '2026-01-01T00:00:00Z' }
  const data = [record, { ...record, hash: '0x2', block }]
  // Some write amounts as numbers, which JavaScript cannot hold.
  const text = JSON.stringify({ data }).replaceAll('"5"', '12345678901234567')
  vi.stubGlobal('fetch', async () => new Response(text))
  const request = { address: stranger, limit: 2 }
  const config = getTestConfig('ethereum')
  const page = await getExplorerApi(config).getOperations(config, logger, request)
  expect(page.nextPagingToken).toBe('9:0x2')
  expect(page.lastCoinOperations[0]?.value).toBe(12_345_678_901_234_567n)
  vi.stubGlobal('fetch', served)
})

test('coins stay where a contract only borrows the code of another one', async () => {
  const served = fetch
  const call = { from: stranger, to: tokens.base, value: '5', type: 'call', hash: '0x1' }
  const place = { blockNumber: '9', timeStamp: '9' }
  const result = ['delegatecall', 'call'].map(callType => ({ ...place, ...call, callType }))
  vi.stubGlobal('fetch', async (url: string) =>
    Response.json({ status: '1', result: url.includes('txlistinternal') ? result : [] }),
  )
  const config = getTestConfig('base')
  const page = await getExplorerApi(config).getOperations(config, logger, { address: stranger })
  expect(page.lastInternalOperations).toMatchObject([{ type: 'OUT', value: 5n }])
  vi.stubGlobal('fetch', served)
})

test('what was paid in on Ethereum is received, though the payer sends it to themselves', async () => {
  const served = fetch
  const payment = { from: stranger, to: stranger, value: '5', blockNumber: '9', timeStamp: '9' }
  const result = ['0', '7'].map(gasPrice => ({
    ...payment,
    hash: gasPrice,
    gasUsed: '1',
    gasPrice,
  }))
  vi.stubGlobal('fetch', async (url: string) =>
    Response.json({ status: '1', result: url.includes('action=txlist&') ? result : [] }),
  )
  const config = getTestConfig('base')
  const page = await getExplorerApi(config).getOperations(config, logger, { address: stranger })
  const told = page.lastCoinOperations.map(({ tx, type }) => `${tx.hash} ${type}`)
  expect(told).toEqual(['0 IN', '7 OUT', '7 IN'])
  vi.stubGlobal('fetch', served)
})

test('a key in the address of an explorer stands behind its paths', async () => {
  const served = fetch
  const asked: string[] = []
  vi.stubGlobal('fetch', async (url: string) => {
    asked.push(url)
    return Response.json({ status: '1', result: [] })
  })
  const config = getTestConfig('base', {
    explorer: { type: 'corescan', uri: 'https://core.test/api?apikey=1' },
  })
  await fetchScanList(config, 'txlist', { address: stranger, sort: 'asc' })
  const place = `https://core.test/api/accounts/list_of_txs_by_address/${stranger}?apikey=1&`
  expect(asked[0]?.startsWith(place)).toBe(true)
  vi.stubGlobal('fetch', served)
})

afterEach(() => vi.useRealTimers())

test('a public explorer that is busy is asked again, and never taken for an empty history', async () => {
  const address = new Wallet(Wallet.createRandom().privateKey).address
  const config = getTestConfig('base')
  const served = fetch
  const answers = [
    { status: '0', message: 'NOTOK', result: 'Max rate limit reached' },
    { status: '0', message: 'Something went wrong', result: null },
    { status: '0', message: 'No transactions found', result: null },
  ]
  vi.useFakeTimers()
  vi.stubGlobal('fetch', async () => Response.json(answers.shift()))
  const reading = getExplorerApi(config).discoverTokenAssets(config, logger, address)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(answers).toEqual([])
  expect(await reading).toEqual([])

  const headers = { 'Retry-After': '3600' }
  vi.stubGlobal('fetch', async () => Response.json({}, { status: 429, headers }))
  const refused = getExplorerApi(config).discoverTokenAssets(config, logger, address)
  await expect(refused).rejects.toMatchObject({ name: 'ExplorerRateLimitError' })
  vi.stubGlobal('fetch', served)
})

test('an explorer of another chain is refused', async () => {
  const { explorer } = getTestConfig('monad')
  const config = getTestConfig('base', { explorer })
  await expect(readPages(config, stranger)).rejects.toMatchObject({
    name: 'WrongChainNode',
    expected: 'Base (chain 8453)',
  })
})
