import { Contract, HDNodeWallet, parseEther, Transaction, Wallet } from 'ethers'
import { createPublicClient, custom, erc20Abi } from 'viem'
import { mainnet } from 'viem/chains'
import { beforeEach, expect, test, vi } from 'vitest'
import { TEST_MNEMONIC } from '../../../device/test-keys.ts'
import { explorer, node, services } from '../../evm.ts'
import { SandboxProvider } from '../services/public-provider.ts'
import { oddTokens } from './chain-rows.ts'
import { findChain } from './find-chain.ts'

const provider = new SandboxProvider(node, 'ethereum', 1)
const chain = await findChain('ethereum')
const usdc = '0xA0b86991c6218b36c1d19D4a2e9Eb0cE3606eB48'
const stranger = '0x000000000000000000000000000000000000dEaD'
const GWEI = 10n ** 9n

/** A new account with a coin and a hundred dollars. */
async function openAccount(): Promise<Wallet> {
  const wallet = new Wallet(Wallet.createRandom().privateKey, provider)
  await chain.pay({ to: wallet.address, value: parseEther('1') })
  await chain.payToken(usdc, wallet.address, 100_000_000n)
  await chain.mine()
  return wallet
}

async function ask(service: string, path: string, body?: unknown) {
  const found = services.find(({ name }) => name === service)
  const init = body ? { method: 'POST', body: JSON.stringify(body) } : {}
  return (await found?.answer(new Request(`http://sandbox/${path}`, init)))?.json()
}
const askExplorer = (path: string, body?: unknown) =>
  ask('evm-explorer', `blockchain/v4/eth/${path}`, body)

let wallet: Wallet
beforeEach(async () => {
  wallet = await openAccount()
})

test('coins and tokens move, and both explorers tell of it', async () => {
  const { hash } = await wallet.sendTransaction({ to: stranger, value: parseEther('0.25') })
  const token = new Contract(usdc, erc20Abi, wallet)
  const sent = await token.getFunction('transfer').send(stranger, 30_000_000n)
  expect(await provider.getTransactionReceipt(hash)).toBeNull()
  await chain.mine()

  const receipts = await Promise.all(
    [hash, sent.hash].map(one => provider.getTransactionReceipt(one)),
  )
  const fees = receipts.reduce((sum, receipt) => sum + (receipt?.fee ?? 0n), 0n)
  expect(await provider.getBalance(wallet.address)).toBe(parseEther('0.75') - fees)
  expect(await token.getFunction('balanceOf')(wallet.address)).toBe(70_000_000n)

  const { data } = await askExplorer(`address/${wallet.address}/txs?order=descending`)
  expect(data).toMatchObject([
    { hash: sent.hash, transfer_events: [{ contract: usdc.toLowerCase(), count: '30000000' }] },
    { hash, value: String(parseEther('0.25')), status: 1, block: { height: chain.getHeight() } },
    {},
    {},
  ])
  const first = await askExplorer(`address/${wallet.address}/txs?order=ascending&batch_size=3`)
  const rest = `address/${wallet.address}/txs?order=ascending&batch_size=3&token=${first.token}`
  expect((await askExplorer(rest)).data).toMatchObject([{ hash: sent.hash }])
})

test('others take what they were allowed, and accounts may hand over to a contract', async () => {
  const other = await openAccount()
  const token = new Contract(usdc, erc20Abi)
  const take = (amount: bigint) =>
    token.connect(other).getFunction('transferFrom').send(wallet.address, stranger, amount)
  await expect(take(1n)).rejects.toThrow('insufficient allowance')
  await token.connect(wallet).getFunction('approve').send(other.address, 40_000_000n)
  await chain.mine()
  await take(30_000_000n)
  await chain.mine()
  const left = token.connect(provider).getFunction('allowance')(wallet.address, other.address)
  expect(await left).toBe(10_000_000n)

  const { address } = chain.row.wrappedCoin
  const authorizationList = [await wallet.authorize({ address, nonce: 1, chainId: 1 })]
  const fields = { type: 4, to: stranger, authorizationList, gasLimit: 100_000 }
  await other.sendTransaction(fields)
  await chain.mine()
  expect(await provider.getCode(wallet.address)).toBe(`0xef0100${address.slice(2).toLowerCase()}`)
})

test('coins that a contract pays out are told as such, by node and explorer', async () => {
  const { address } = chain.row.wrappedCoin
  const wrapped = new Contract(
    address,
    ['function deposit() payable', 'function withdraw(uint256)'],
    wallet,
  )
  await wrapped.getFunction('deposit').send({ value: 500n })
  await chain.mine()
  const { hash } = await wrapped.getFunction('withdraw').send(200n)
  await chain.mine()
  const to = wallet.address.toLowerCase()
  const { data } = await askExplorer(`address/${to}/txs?order=descending&batch_size=1`)
  expect(data).toMatchObject([
    { hash, actions: [{ from: address.toLowerCase(), to, value: '200' }] },
  ])
  const traces = await provider.send('trace_block', ['latest'])
  expect(traces).toMatchObject([
    { traceAddress: [] },
    { action: { to, value: '0xc8' }, traceAddress: [0] },
  ])
})

test('what nodes refuse is refused, in their words', async () => {
  const price = { maxFeePerGas: 20n * GWEI, maxPriorityFeePerGas: GWEI }
  const gasLimit = 21_000n
  const plain = { to: stranger, value: 1n, nonce: 0, chainId: 1, type: 2, gasLimit, ...price }
  const send = async (changes: object) =>
    provider.broadcastTransaction(await wallet.signTransaction({ ...plain, ...changes }))
  await send({})
  const refusals: [object, string | RegExp][] = [
    [{}, 'already known'],
    [{ chainId: 5 }, /chain/],
    [
      { maxFeePerGas: 21n * GWEI, maxPriorityFeePerGas: GWEI + 1n },
      'replacement transaction under',
    ],
    [{ nonce: 1, maxFeePerGas: 2n * GWEI }, 'less than block base fee'],
    [{ nonce: 1, gasLimit: 20_999n }, 'intrinsic gas too low'],
    [{ nonce: 1, value: parseEther('1') }, 'insufficient funds'],
  ]
  for (const [changes, message] of refusals)
    await expect(send(changes), String(message)).rejects.toThrow(message)
  await chain.mine()
  await expect(send({ value: 2n })).rejects.toThrow('nonce too low')
  await expect(
    provider.estimateGas({ from: wallet.address, to: stranger, value: parseEther('2') }),
  ).rejects.toThrow('insufficient funds')
  const tooMany = new Contract(usdc, erc20Abi, wallet).getFunction('transfer')
  await expect(tooMany.estimateGas(stranger, 10n ** 12n)).rejects.toThrow('exceeds balance')
})

test('a dearer transaction takes the place of one that waits, and frees those behind it', async () => {
  const cheap = { maxFeePerGas: 11n * GWEI, maxPriorityFeePerGas: GWEI, gasLimit: 21_000n }
  const stuck = await wallet.sendTransaction({ to: stranger, value: 1n, ...cheap })
  const later = await wallet.sendTransaction({ to: stranger, value: 2n })
  chain.setBaseFee(12n * GWEI)
  await chain.mine()
  expect(await provider.getTransactionReceipt(later.hash)).toBeNull()

  const dear = { maxFeePerGas: 30n * GWEI, maxPriorityFeePerGas: 2n * GWEI, nonce: stuck.nonce }
  const instead = await wallet.sendTransaction({ to: wallet.address, value: 0n, ...dear })
  await chain.mine()
  chain.setBaseFee(10n * GWEI)
  expect(await provider.getTransactionReceipt(instead.hash)).toMatchObject({ status: 1 })
  expect(await provider.getTransactionReceipt(later.hash)).toMatchObject({ status: 1 })
  expect(await provider.getTransaction(stuck.hash)).toBeNull()
})

test('a dropped one leaves a gap, and what follows waits until it is filled', async () => {
  const first = await wallet.sendTransaction({ to: stranger, value: 1n })
  const second = await wallet.sendTransaction({ to: stranger, value: 2n })
  chain.drop(first.hash)
  await chain.mine()
  expect(await provider.getTransactionCount(wallet.address)).toBe(0)
  await wallet.sendTransaction({ to: stranger, value: 3n, nonce: first.nonce })
  await chain.mine()
  expect(await provider.getTransactionReceipt(second.hash)).toMatchObject({ status: 1 })
})

test('a reorganisation takes blocks back: money that came may be gone', async () => {
  const { hash } = await wallet.sendTransaction({ to: stranger, value: 1n })
  const lost = await chain.pay({ to: wallet.address, value: parseEther('5') })
  await chain.mine()
  const before = await provider.getTransactionReceipt(hash)
  expect(await provider.getBalance(wallet.address)).toBeGreaterThan(parseEther('5'))

  await chain.reorganise(1, [lost])
  expect(await provider.getBalance(wallet.address)).toBeLessThan(parseEther('1'))
  const after = await provider.getTransactionReceipt(hash)
  expect(after).toMatchObject({ blockNumber: before?.blockNumber })
  expect(after?.blockHash).not.toBe(before?.blockHash)
  expect(await provider.getTransactionReceipt(lost)).toBeNull()
})

test('an answer may be lost, and a node may lag behind the explorer', async () => {
  const signed = await wallet.signTransaction(
    await wallet.populateTransaction({ to: stranger, value: 1n }),
  )
  explorer.controls.lostAnswers = 1
  await askExplorer('tx/send', { tx: signed })
  const taken = await askExplorer('tx/send', { tx: signed })
  expect(taken).toEqual({ message: 'already known' })
  await chain.mine()
  node.controls.lag = 1
  expect(await provider.getTransactionCount(wallet.address)).toBe(0)
  expect(await askExplorer(`address/${wallet.address}/nonce`)).toEqual({ nonce: 1 })
  node.controls.lag = 0
  expect(await provider.getTransactionCount(wallet.address)).toBe(1)
})

test('many balances come with one request, of tokens of every kind', async () => {
  const request = vi.fn(({ method, params }) => provider.send(method, params))
  const client = createPublicClient({ chain: mainnet, transport: custom({ request }) })
  const { address: owner } = HDNodeWallet.fromPhrase(TEST_MNEMONIC, '', "m/44'/60'/1'/0/0")
  const contracts = [...oddTokens, { contractAddress: stranger }].flatMap(({ contractAddress }) => {
    const contract = { address: contractAddress as `0x${string}`, abi: erc20Abi }
    return [
      { ...contract, functionName: 'balanceOf', args: [owner] },
      { ...contract, functionName: 'decimals' },
    ] as const
  })
  const results = await client.multicall({ contracts, batchSize: 100_000 })
  const most = 2n ** 256n - 1n
  expect(results.map(({ result }) => result)).toEqual([
    most,
    18,
    most,
    0,
    most,
    77,
    undefined,
    undefined,
  ])
  expect(request).toHaveBeenCalledTimes(1)
})

test('a rollup charges for its data, as its contract says beforehand', async () => {
  const rollup = await findChain('base')
  const layer = new SandboxProvider(node, 'base', 8453)
  const own = new Wallet(Wallet.createRandom().privateKey, layer)
  await rollup.pay({ to: own.address, value: parseEther('1') })
  await rollup.mine()
  const { hash } = await own.sendTransaction({ to: stranger, value: 0n })
  await rollup.mine()
  const receipt = await layer.send('eth_getTransactionReceipt', [hash])
  const spent = parseEther('1') - (await layer.getBalance(own.address))
  const gas = BigInt(receipt.gasUsed) * BigInt(receipt.effectiveGasPrice)
  expect(spent).toBe(gas + BigInt(receipt.l1Fee))

  const oracle = new Contract(
    '0x420000000000000000000000000000000000000F',
    ['function getL1Fee(bytes) view returns (uint256)'],
    layer,
  )
  const sent = (await layer.getTransaction(hash)) ?? undefined
  const foretold = await oracle.getFunction('getL1Fee')(Transaction.from(sent).unsignedSerialized)
  expect(foretold - BigInt(receipt.l1Fee)).toBeLessThan(5n * GWEI)
  expect(foretold).toBeGreaterThanOrEqual(BigInt(receipt.l1Fee))
})

test('a stake comes back with its rewards, one epoch after the recorded one', async () => {
  const monad = await findChain('monad')
  const monadNode = new SandboxProvider(node, 'monad', 143)
  const own = new Wallet(Wallet.createRandom().privateKey, monadNode)
  await monad.pay({ to: own.address, value: parseEther('100') })
  await monad.mine()
  const staking = new Contract(
    '0x0000000000000000000000000000000000001000',
    [
      'function delegate(uint64) payable returns (bool)',
      'function undelegate(uint64, uint256, uint8) returns (bool)',
      'function withdraw(uint64, uint8) returns (bool)',
      'function getDelegator(uint64, address) view returns (uint256, uint256, uint256, uint256, uint256, uint64, uint64)',
      'function getWithdrawalRequest(uint64, address, uint8) view returns (uint256, uint256, uint64)',
      'function getEpoch() view returns (uint64, bool)',
    ],
    own,
  )
  const call = (name: string, ...values: unknown[]) => staking.getFunction(name)(...values)
  const toNextEpoch = async () => {
    const [epoch] = await call('getEpoch')
    while ((await call('getEpoch'))[0] === epoch) await monad.mine()
  }
  await call('delegate', 7, { value: parseEther('50') })
  await monad.mine()
  expect(await call('getDelegator', 7, own.address)).toMatchObject({ 0: 0n, 4: parseEther('50') })
  await toNextEpoch()
  await toNextEpoch()
  const [stake, , rewards] = await call('getDelegator', 7, own.address)
  expect([stake, rewards]).toEqual([parseEther('50'), parseEther('0.05')])

  await call('undelegate', 7, parseEther('50'), 3)
  await monad.mine()
  const [, , ready] = await call('getWithdrawalRequest', 7, own.address, 3)
  while ((await call('getEpoch'))[0] < ready) await toNextEpoch()
  await expect(call('withdraw', 7, 3)).rejects.toThrow('withdrawal not ready')
  await toNextEpoch()
  const { hash } = await call('withdraw', 7, 3)
  await monad.mine()
  const address = own.address
  const list = `monad?module=account&action=txlistinternal&address=${address}&sort=desc`
  expect(await ask('evm-scan', list)).toMatchObject({
    status: '1',
    result: [{ hash, to: address.toLowerCase(), value: String(parseEther('50')) }],
  })
  const block = `monad?module=account&action=txlistinternal&startblock=0&endblock=0`
  expect(await ask('evm-scan', block)).toMatchObject({ message: 'No internal transactions found' })
})
