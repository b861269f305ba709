import { Contract, HDNodeWallet, parseEther, SigningKey, Transaction } from 'ethers'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { TEST_MNEMONIC } from '#sandbox/device/test-keys.ts'
import { oddTokens } from '#sandbox/families/evm/chain/chain-rows.ts'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { SandboxProvider } from '#sandbox/families/evm/services/public-provider.ts'
import { node as nodeService } from '#sandbox/families/evm.ts'
import { evmCoinApi } from './coin-api.ts'
import { buildInternalTransfersByHash } from './history/blocks/transfers.ts'
import type { EvmIntent } from './intent.ts'
import type { CallTrace } from './node/node-api.ts'
import { getTestConfig, openTestAccount, requests, serveTestChains } from './testing/test-chains.ts'

serveTestChains()
// The chains of the sandbox confirm what has waited for a while. Here it waits for the test.
beforeEach(() => void vi.setSystemTime(Date.now()))
afterEach(() => void vi.useRealTimers())

const logger = vi.fn()
const stranger = '0x000000000000000000000000000000000000dEaD'
const dollar = '0xA0b86991c6218b36c1d19D4a2e9Eb0cE3606eB48'
const contextOf = (currencyId: string, changes?: object): CoinApiContext => ({
  currencyId,
  config: async () => getTestConfig(currencyId, changes),
  logger,
})

test('balances of tokens of every kind come in one request', async () => {
  const { address } = HDNodeWallet.fromPhrase(TEST_MNEMONIC, '', "m/44'/60'/1'/0/0")
  await findChain('ethereum')
  requests.length = 0
  const unknown = { type: 'erc20', assetReference: stranger }
  const options = { knownAssets: [unknown], scanAssetsMinHeight: 0 }
  const balances = await evmCoinApi.getBalance(contextOf('ethereum'), address, options)
  const most = 2n ** 256n - 1n
  expect(balances).toEqual([
    { asset: { type: 'native' }, value: parseEther('0.05') },
    { asset: unknown, value: 0n, isUntold: true },
    ...oddTokens.map(() => ({ asset: expect.objectContaining({ type: 'erc20' }), value: most })),
  ])
  expect(requests.filter(path => path.endsWith('contract/read'))).toHaveLength(1)
})

test('coins and known tokens are told while no explorer looks for new ones', async () => {
  const known = { type: 'erc20', assetReference: stranger }
  const served = fetch
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) =>
    String(request[0]).includes('evm-scan')
      ? new Response('', { status: 403 })
      : served(...request),
  )
  const reading = evmCoinApi.getBalance(contextOf('base'), stranger, { knownAssets: [known] })
  expect(await reading).toMatchObject([{ asset: { type: 'native' } }, { asset: known }])
  vi.stubGlobal('fetch', served)
})

// From receipts and traces, and from an explorer that knows only each transaction.
test.each(['base', 'monad', 'ethereum'])('%s: a block lists every movement', async currencyId => {
  const chain = await findChain(currencyId)
  const context = contextOf(currencyId)
  const { chainId } = getTestConfig(currencyId)
  const provider = new SandboxProvider(nodeService, currencyId, chainId)
  const wallet = (await openTestAccount(currencyId, parseEther('9'))).connect(provider)
  const staking = '0x0000000000000000000000000000000000001000'
  if (currencyId === 'monad') {
    const contract = new Contract(staking, ['function delegate(uint64) payable'], wallet)
    await contract.getFunction('delegate')(2, { value: parseEther('1') })
    for (let block = 0; block < 21; block++) await chain.mine()
  }
  const before = await provider.getBalance(wallet.address)
  await wallet.sendTransaction({ to: stranger, value: 11n })
  if (currencyId === 'monad') {
    const contract = new Contract(staking, ['function claimRewards(uint64)'], wallet)
    await contract.getFunction('claimRewards')(2)
  }
  await wallet.sendTransaction({ to: staking, value: 5n, data: '0x12345678', gasLimit: 60_000n })
  await chain.mine()

  const { info, transactions } = await evmCoinApi.getBlock(context, chain.getHeight())
  expect(info).toEqual(await evmCoinApi.lastBlock(context))
  expect(info.parent?.hash).toBe(chain.getBlock(info.height - 1).hash)
  const own = transactions.flatMap(({ operations, fees, feesPayer }) => [
    ...operations.filter(({ address }) => address === wallet.address).map(one => one.amount ?? 0n),
    feesPayer === wallet.address ? -fees : 0n,
  ])
  const after = await provider.getBalance(wallet.address)
  expect(own.reduce((sum, amount) => sum + amount, 0n)).toBe(after - before)
})

test('below a call that failed, nothing has moved', () => {
  const [a, b] = [`0x${'1'.repeat(40)}`, `0x${'2'.repeat(40)}`]
  const trace = (traceAddress: number[], changes: Partial<CallTrace> = {}): CallTrace => ({
    transactionHash: '0x1',
    traceAddress,
    failed: false,
    call: { type: 'call', from: a, to: b, value: BigInt(traceAddress.length) },
    ...changes,
  })
  const delegated = { type: 'delegatecall', from: a, to: b, value: 9n }
  const traces = [
    trace([]),
    trace([0]),
    trace([0, 0], { failed: true }),
    trace([0, 0, 3]),
    trace([0, 0, 3, 1]),
    trace([0, 1], { call: delegated }),
    trace([0, 10]),
    { ...trace([4]), transactionHash: '0x2' },
    { ...trace([], { failed: true }), transactionHash: '0x2' },
  ]
  const byHash = buildInternalTransfersByHash(traces, logger)
  expect([...byHash.keys()]).toEqual(['0x1'])
  expect(byHash.get('0x1')).toMatchObject([
    { address: a, peer: b, amount: -1n },
    { address: b, peer: a, amount: 1n },
    { amount: -2n },
    { amount: 2n },
  ])
})

const own = `0x${'1'.repeat(40)}`
const payment: EvmIntent = {
  intentType: 'transaction',
  type: 'send-eip1559',
  sender: own,
  recipient: dollar,
  amount: 500n,
  asset: { type: 'native' },
}
const asset = { type: 'erc20', assetReference: dollar.toLowerCase() }
const data = { type: 'buffer' as const, value: new Uint8Array(4) }
const delegate = { intentType: 'staking' as const, mode: 'delegate', valId: '1', recipient: own }
const COIN = 10n ** 18n

// With 1000 of the smallest unit and 70 of a token; the fee is 30 unless said otherwise.
test.each<[string, Partial<EvmIntent>, Record<string, string>, bigint?]>([
  ['a payment', {}, {}],
  ['all but the fee', { amount: 970n }, {}],
  ['more than the fee leaves', { amount: 971n }, { amount: 'NotEnoughBalance' }],
  ['nothing', { amount: 0n }, { amount: 'AmountRequired' }],
  ['a contract call without coins', { amount: 0n, data }, {}],
  ['nothing to oneself, with a number', { amount: 0n, recipient: own, sequence: 3n }, {}],
  [
    'something to oneself',
    { recipient: own },
    { recipient: 'InvalidAddressBecauseDestinationIsAlsoSource' },
  ],
  ['no recipient', { recipient: '' }, { recipient: 'RecipientRequired' }],
  [
    'an address with a typing error',
    { recipient: dollar.replace('A0', 'a0') },
    { recipient: 'InvalidAddress' },
  ],
  ['the same one in small letters', { recipient: dollar.toLowerCase() }, {}],
  ['a token', { asset, amount: 70n }, {}],
  ['more of a token', { asset, amount: 71n }, { amount: 'NotEnoughBalance' }],
  [
    'a token without coins for the fee',
    { asset, amount: 1n },
    { amount: 'NotEnoughGas', maxFee: 'NotEnoughGas' },
    1001n,
  ],
  ['a fee that is not known yet', {}, { amount: 'FeeNotLoaded', maxFee: 'FeeNotLoaded' }, 0n],
  ['a stake', delegate, {}],
  ['a stake with nobody', { ...delegate, valId: '' }, { recipient: 'RecipientRequired' }],
  ['a stake that is taken back', { ...delegate, mode: 'undelegate', amount: COIN }, {}],
])('checks %s', async (_what, changes, expected, value = 30n) => {
  const balances: Balance[] = [
    { asset: { type: 'native' }, value: 1000n },
    { asset: { type: 'erc20', assetReference: dollar }, value: 70n },
  ]
  const intent = { ...payment, ...changes }
  const customFees = { value }
  const context = contextOf('monad')
  const { errors } = await evmCoinApi.validateIntent(context, intent, balances, { customFees })
  expect(Object.fromEntries(Object.entries(errors).map(([key, { name }]) => [key, name]))).toEqual(
    expected,
  )
})

test('fees that no node would take are refused where they were entered', async () => {
  const balances = [{ asset: { type: 'native' }, value: COIN }]
  const check = async (changes: object) => {
    const prices = { type: 2, maxFeePerGas: 10n, maxPriorityFeePerGas: 10n }
    const customFees = { value: 1n, parameters: { ...prices, ...changes } }
    const context = contextOf('monad')
    const status = await evmCoinApi.validateIntent(context, payment, balances, { customFees })
    return Object.keys(status.errors)
  }
  expect(await check({ customGasLimit: 21_000n })).toEqual([])
  expect(await check({ maxPriorityFeePerGas: 11n })).toEqual(['maxPriorityFee'])
  expect(await check({ customGasLimit: 20_999n })).toEqual(['gasLimit'])
  expect(await check({ type: 0, gasPrice: 5n, maxFeePerGas: undefined })).toEqual([])
})

test('a whole balance that is staked leaves something for the way back', async () => {
  const balances = [{ asset: { type: 'native' }, value: 5n * COIN }]
  const fee = 7n
  const all = { ...payment, ...delegate, useAllAmount: true, amount: 5n * COIN - fee }
  const status = await evmCoinApi.validateIntent(contextOf('monad'), all, balances, {
    customFees: { value: fee },
  })
  expect(status).toMatchObject({ errors: {}, amount: 5n * COIN - fee - COIN / 10n })

  // Sei stakes whole millionths.
  const some = { ...payment, ...delegate, amount: COIN + 5n }
  const options = { customFees: { value: fee } }
  const onSei = (held: typeof balances) =>
    evmCoinApi.validateIntent(contextOf('sei_evm'), some, held, options)
  expect(await onSei(balances)).toMatchObject({ errors: {}, amount: COIN })
  const staked = balances.map(balance => ({ ...balance, locked: balance.value }))
  expect(await onSei(staked)).toMatchObject({ errors: { amount: { name: 'NotEnoughBalance' } } })
})

test('warns of a recipient that nobody has used', async () => {
  const recipient = HDNodeWallet.createRandom().address
  const { address } = await openTestAccount('base', 1n)
  const balances = [{ asset: { type: 'native' }, value: 1000n }]
  const warningsFor = async (changes: Partial<EvmIntent>) => {
    const intent = { ...payment, ...changes }
    const customFees = { value: 1n }
    const context = contextOf('base')
    return (await evmCoinApi.validateIntent(context, intent, balances, { customFees })).warnings
  }
  expect(await warningsFor({ recipient })).toMatchObject({
    amount: { name: 'RecipientNewAccountWarning' },
  })
  expect(await warningsFor({ recipient: address })).toEqual({})
  expect(await warningsFor({ recipient, data })).toEqual({})
})

// Chain ids above 109 do not fit into the one byte that devices answer with.
test.each([1, 109, 110, 59144])(
  'chain %i: the signature comes to its transaction',
  async chainId => {
    const wallet = HDNodeWallet.fromPhrase(TEST_MNEMONIC)
    const common = {
      chainId,
      nonce: 300,
      to: stranger,
      value: 7n,
      gasLimit: 90_000n,
      data: '0xab01',
    }
    const prices = [
      { type: 0, gasPrice: 5n },
      { type: 2, maxFeePerGas: 9n, maxPriorityFeePerGas: 1n },
    ]
    for (const price of prices) {
      const unsigned = Transaction.from({ ...common, ...price })
      const { serialized } = wallet.signingKey.sign(unsigned.unsignedHash)
      const combine = async ({ publicKey: pubkey }: { publicKey: string }) =>
        evmCoinApi.combine(
          contextOf('base'),
          unsigned.unsignedSerialized.slice(2),
          [serialized.slice(2)],
          { pubkey: SigningKey.computePublicKey(pubkey, false).slice(2) },
        )
      expect(await combine(wallet)).toBe(await wallet.signTransaction({ ...common, ...price }))
      const other = combine(HDNodeWallet.createRandom())
      await expect(other).rejects.toMatchObject({ name: 'WrongDeviceForAccount' })
    }
    const twice = async () => evmCoinApi.combine(contextOf('base'), '0x', ['0x', '0x'])
    await expect(twice()).rejects.toThrow('EVM combine expects exactly one signature, got 2')
  },
)

test('contracts are asked only what is whole', async () => {
  const context = contextOf('base')
  const to = '0x833589fCD6eDb6E08f4c7C32D4f71b54bdA02913'
  expect(BigInt(await evmCoinApi.call(context, { to, data: '0x313ce567', block: 3 }))).toBe(6n)
  for (const [request, reason] of [
    [[], 'expected an object'],
    [{ to: to.slice(2), data: '0x' }, '"to" must be'],
    [{ to, data: '0x1' }, '"data" must be'],
    [{ to, data: '0x', block: '' }, 'non-empty'],
    [{ to, data: '0x', block: 1.5 }, 'non-negative integer'],
  ] as const)
    await expect(evmCoinApi.call(context, request)).rejects.toThrow(reason)

  const valid = (address: string) => evmCoinApi.validateAddress(context, address)
  expect([to, 'someone.eth', to.toLowerCase(), to.slice(2), 'someone.ETH'].map(valid)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ])
})
