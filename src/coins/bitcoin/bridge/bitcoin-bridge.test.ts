import { equalBytes } from '@noble/curves/utils.js'
import { beforeEach, describe, expect, test } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { EditType } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import { type Chain, createChain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { getChainRules } from '#sandbox/families/bitcoin/chain/chain-rules.ts'
import type { BitcoinAccount } from '../account.ts'
import { listOperations } from '../engine/account-operations.ts'
import { listUnspentOutputs } from '../engine/wallet-transactions.ts'
import { syncXpub } from '../engine/xpub-sync.ts'
import { getExplorer } from '../node/currency-explorer.ts'
import { type BitcoinOperationExtra, toInputKey } from '../operation-extra.ts'
import { signBuiltTransaction } from '../testing/sign-built-transaction.ts'
import { makeTestEngine } from '../testing/test-engine.ts'
import { serveTestExplorer } from '../testing/test-explorer.ts'
import { addressAt, listCoins, spend } from '../testing/test-wallet.ts'
import { type BitcoinTransaction, createTransaction } from '../transaction.ts'
import { toTransactionRaw } from '../transaction-raw.ts'
import { buildAccountTx } from './build-account-transaction.ts'
import { editExtensions } from './edit-extensions.ts'
import { estimateMaxSpendable } from './estimate-max-spendable.ts'
import { prepareTransaction } from './prepare-transaction.ts'
import { getTransactionStatus } from './transaction-status.ts'

const outside = 'bc1qw508d6qejxtdg4y5r3zarvary0c5xw7kv8f3t4'

let chain: Chain
const controls = serveTestExplorer(() => chain)
let coins: string[]
beforeEach(() => {
  chain = createChain(getChainRules('bitcoin'))
  coins = [20_000n, 30_000n, 50_000n].map(amount =>
    chain.pay([{ address: addressAt(0, 0), amount }]),
  )
  chain.mine()
})

async function syncAccount(pendingOperations: Operation[] = []): Promise<BitcoinAccount> {
  const engine = await syncXpub(makeTestEngine([]), getExplorer('bitcoin'))
  const { derivationMode } = engine
  const params = { currency: 'bitcoin', path: "84'/0'", index: 0, derivationMode }
  const currency = getCryptoCurrencyById('bitcoin')
  return {
    ...makeTestAccount('xpub', { currency, pendingOperations }),
    blockHeight: engine.currentBlockHeight,
    operations: listOperations(engine, 'xpub'),
    bitcoinResources: {
      utxos: listUnspentOutputs(engine),
      walletAccount: { params, xpub: engine },
    },
  }
}

const payment = (fields: Partial<BitcoinTransaction> = {}): BitcoinTransaction => ({
  ...createTransaction(),
  recipient: outside,
  amount: new BigNumber(15_000),
  ...fields,
})

/** Gives the operation that the wallet keeps until the next sync. */
async function send(account: BitcoinAccount, transaction: BitcoinTransaction): Promise<Operation> {
  const built = await buildAccountTx(account, await prepareTransaction(account, transaction))
  const hash = chain.broadcast(signBuiltTransaction(built))
  const inputRefs = built.inputs.map(({ output_hash, output_index, address }) => ({
    hash: output_hash,
    outputIndex: output_index,
    address,
  }))
  const extra: BitcoinOperationExtra = { inputs: inputRefs.map(toInputKey), inputRefs }
  return makeTestOperation(account.id, { hash, extra })
}

test('a payment costs what its status says', async () => {
  const account = await syncAccount()
  const prepared = await prepareTransaction(account, payment())
  const { errors, warnings, ...status } = await getTransactionStatus(account, prepared)
  expect({ errors, warnings }).toEqual({ errors: {}, warnings: {} })
  const id = chain.broadcast(signBuiltTransaction(await buildAccountTx(account, prepared)))
  const { transaction } = chain.findEntry(id) ?? {}
  const fee = 6 * (transaction?.virtualSize() ?? 0)
  expect(transaction?.outs.map(({ value }) => Number(value))).toEqual([15_000, 5_000 - fee])
  expect([status.totalSpent.toNumber(), status.estimatedFees.toNumber()]).toEqual([
    15_000 + fee,
    fee,
  ])
})

test('everything can be sent, but for what the explorer lacks', async () => {
  const account = await syncAccount()
  controls.interrupt = path =>
    path === `/transactions/${coins[1]}/hex` ? new Response('', { status: 404 }) : undefined
  const prepared = await prepareTransaction(account, payment({ useAllAmount: true }))
  expect(prepared.utxoStrategy.excludeUTXOs).toEqual([{ hash: coins[1], outputIndex: 0 }])
  expect(await prepareTransaction(account, prepared)).toBe(prepared)
  const { amount, errors } = await getTransactionStatus(account, prepared)
  expect(errors).toEqual({})
  expect(amount).toEqual(await estimateMaxSpendable({ account, transaction: prepared }))
  expect(amount.plus(6 * 178).toNumber()).toBe(70_000)
})

test.each([
  [[330n, 330n], { name: 'NotEnoughGas', coin: 'BTC', fee: '0.00001254\u00a0BTC' }],
  [[800n], { name: 'NotEnoughBalance', textContext: 'all' }],
  [[2000n, 330n], { name: 'NotEnoughBalance', textContext: undefined }],
])(
  'whoever has coins of %o satoshis and types too much reads what helps',
  async (amounts, expected) => {
    chain = createChain(getChainRules('bitcoin'))
    for (const amount of amounts) chain.pay([{ address: addressAt(0, 0), amount }])
    chain.mine()
    const account = await syncAccount()
    const { errors } = await getTransactionStatus(
      account,
      await prepareTransaction(account, payment()),
    )
    expect({ textContext: undefined, ...errors.amount }).toMatchObject(expected)
  },
)

test('what was mined can be spent a hundred blocks later', async () => {
  chain.mine({ reward: { address: addressAt(0, 1), amount: 900_000n } })
  const findMax = async () =>
    (await estimateMaxSpendable({ account: await syncAccount() })).toNumber()
  for (let blocks = 1; blocks < 99; blocks++) chain.mine()
  expect(await findMax()).toBeLessThan(100_000)
  chain.mine()
  expect(await findMax()).toBeGreaterThan(900_000)
})

test.each<[string, Partial<BitcoinTransaction>, Record<string, string>]>([
  ['no recipient', { recipient: '' }, { recipient: 'RecipientRequired' }],
  [
    'an address of another network',
    { recipient: 'LUWPbpM43E2p7ZSh8cyTBEkvpHmr3cB8Ez' },
    { recipient: 'InvalidAddress' },
  ],
  ['no amount', { amount: new BigNumber(0) }, { amount: 'AmountRequired' }],
  ['more than there is', { amount: new BigNumber(99_500) }, { amount: 'NotEnoughBalance' }],
  ['more than any chain has', { amount: new BigNumber(1e30) }, { amount: 'NotEnoughBalance' }],
  ['dust', { amount: new BigNumber(293) }, { dustLimit: 'DustLimit' }],
  [
    'what is dust only for older addresses',
    { amount: new BigNumber(545), recipient: '1BpEi6DfDAUFd7GtittLSdBeYJvcoaVggu' },
    { dustLimit: 'DustLimit' },
  ],
  ['the smallest payment', { amount: new BigNumber(294) }, {}],
  ['a fee rate that is not typed yet', { feePerByte: null }, { feePerByte: 'FeeNotLoaded' }],
  ['a fee rate of zero', { feePerByte: new BigNumber(0) }, { feePerByte: 'FeeRequired' }],
  ['a fee rate below the floor', { feePerByte: new BigNumber(0.5) }, { feePerByte: 'FeeTooLow' }],
  ['83 bytes of data', { opReturnData: new Uint8Array(83) }, {}],
  [
    '84 bytes',
    { opReturnData: new Uint8Array(84) },
    { opReturnSizeLimit: 'OpReturnDataSizeLimit' },
  ],
  ['a replacement of nothing', { replaceTxId: '00' }, { replacement: 'RbfBuildError' }],
])('status with %s', async (_what, fields, expected) => {
  const account = await syncAccount()
  const custom = payment({ feesStrategy: 'custom', feePerByte: new BigNumber(6), ...fields })
  const { errors } = await getTransactionStatus(account, await prepareTransaction(account, custom))
  const names = Object.entries(errors).map(([field, { name }]) => [field, name])
  expect(Object.fromEntries(names)).toEqual(expected)
})

test('a second payment before the next sync leaves the coins of the first one alone', async () => {
  const account = await syncAccount()
  const first = await send(account, payment())
  const second = await send({ ...account, pendingOperations: [first] }, payment())
  chain.mine()
  for (const { hash } of [first, second]) expect(chain.findEntry(hash)?.block?.height).toBe(2)
})

describe('a pending payment', () => {
  const edit = (account: BitcoinAccount, hash: string, editType: EditType) => {
    const transaction = payment({ recipient: '', replaceTxId: hash })
    return editExtensions.getEditTransactionPatch({ account, transaction, editType })
  }
  const findOutput = (hash: string, address: string) => {
    const script = chain.rules.codec.toOutputScript(address)
    return chain.findEntry(hash)?.transaction.outs.find(output => equalBytes(output.script, script))
  }

  test('can be sped up, and its data stays', async () => {
    const opReturnData = Uint8Array.of(1, 2, 3)
    const { hash } = await send(await syncAccount(), payment({ opReturnData }))
    const account = await syncAccount()
    const patch = await edit(account, hash, 'speedup')
    expect(patch).toMatchObject({ recipient: outside, opReturnData, feesStrategy: 'custom' })
    const replacement = await send(account, payment(patch))
    expect(chain.findEntry(hash)).toBeUndefined()
    expect(findOutput(replacement.hash, outside)?.value).toBe(15_000n)
  })

  test('can be taken back', async () => {
    const { hash } = await send(await syncAccount(), payment())
    const account = await syncAccount()
    const cancellation = payment(await edit(account, hash, 'cancel'))
    // The device shows the fee alone.
    const { errors, amount, totalSpent, estimatedFees } = await getTransactionStatus(
      account,
      cancellation,
    )
    expect([errors, amount.toNumber(), totalSpent]).toEqual([{}, 0, estimatedFees])
    const replacement = await send(account, cancellation)
    expect(chain.findEntry(hash)).toBeUndefined()
    expect(findOutput(replacement.hash, outside)).toBeUndefined()
  })

  test('of everything is taken back at the chosen fee rate', async () => {
    const { hash } = await send(await syncAccount(), payment({ useAllAmount: true }))
    const account = await syncAccount()
    const feePerByte = new BigNumber(50)
    const cancellation = payment({ ...(await edit(account, hash, 'cancel')), feePerByte })
    const { estimatedFees } = await getTransactionStatus(account, cancellation)
    const replacement = await send(account, cancellation)
    const { transaction } = chain.findEntry(replacement.hash) ?? {}
    expect(estimatedFees.toNumber()).toBe(50 * (transaction?.virtualSize() ?? 0))
  })

  test.each([
    ['takes its change with it when it is replaced', false, ['amount']],
    ['keeps its change when a block takes it first', true, []],
  ])('%s', async (_what, isMined, fields) => {
    const { hash } = await send(await syncAccount(), payment({ amount: new BigNumber(60_000) }))
    if (isMined) chain.mine()
    const transactionRaw = toTransactionRaw(payment({ replaceTxId: hash }))
    const account = await syncAccount([makeTestOperation('', { hash: 'other', transactionRaw })])
    const prepared = await prepareTransaction(account, payment())
    const { errors } = await getTransactionStatus(account, prepared)
    expect(Object.keys(errors)).toEqual(fields)
  })

  test('stays while another one spends its change', async () => {
    const first = await send(await syncAccount(), payment({ amount: new BigNumber(90_000) }))
    const account = await syncAccount()
    const second = await send(account, payment({ amount: new BigNumber(2_000) }))
    const pendingOperations = [second]
    const patch = await edit(account, first.hash, 'speedup')
    const { errors } = await getTransactionStatus({ ...account, pendingOperations }, payment(patch))
    expect(errors.replacement?.message).toContain('would be lost')
  })

  test('is not said to lack money while the explorer is away', async () => {
    const { hash } = await send(await syncAccount(), payment())
    const mainAccount = await syncAccount()
    controls.interrupt = path =>
      path === '/network' ? new Response('', { status: 503 }) : undefined
    const transaction = payment({ replaceTxId: hash, feePerByte: new BigNumber(60) })
    const asked = editExtensions.hasMinimumFundsToCancel({ mainAccount, transaction })
    await expect(asked).rejects.toMatchObject({ name: 'TalisoAPI5xx' })
    const status = getTransactionStatus(mainAccount, transaction)
    await expect(status).rejects.toMatchObject({ name: 'TalisoAPI5xx' })
  })

  test('to several addresses can only be taken back', async () => {
    const [coin] = listCoins(chain, 1)
    if (!coin) throw new Error('no coin')
    const payees = [outside, 'bc1qrp33g0q5c5txsp9arysrx4k6zdkfs4nce4xj0gdcccefvpysxf3qccfmv3']
    const hash = spend(
      chain,
      coin,
      payees.map(address => ({ address, amount: 5_000n })),
    )
    const account = await syncAccount()
    const transaction = payment({ replaceTxId: hash })
    const { hasMinimumFundsToSpeedUp, hasMinimumFundsToCancel } = editExtensions
    expect(await hasMinimumFundsToSpeedUp({ mainAccount: account, transaction })).toBe(false)
    expect(await hasMinimumFundsToCancel({ mainAccount: account, transaction })).toBe(true)
  })
})
