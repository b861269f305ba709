import { beforeEach, describe, expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { type Chain, createChain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { getChainRules } from '#sandbox/families/bitcoin/chain/chain-rules.ts'
import { getFaucetAddress } from '#sandbox/families/bitcoin/chain/faucet.ts'
import type { BitcoinIntent } from './coin-api/bitcoin-intent.ts'
import { summariseTransaction } from './coin-api/get-block.ts'
import { bitcoinApi } from './coin-api.ts'
import type { ExplorerTransaction } from './node/explorer-protocol.ts'
import { readExplorerUtxo } from './node/explorer-utxo.ts'
import { serveTestExplorer } from './testing/test-explorer.ts'
import { addressAt, listCoins, spend } from './testing/test-wallet.ts'

const context = createCoinApiContext('bitcoin')
const sender = addressAt(0, 0)
const outside = getFaucetAddress(getChainRules('bitcoin'))

let chain: Chain
const controls = serveTestExplorer(() => chain)
beforeEach(() => {
  chain = createChain(getChainRules('bitcoin'))
  controls.pageSize = 2
  for (const amount of [300n, 5_000n, 20_000n]) {
    chain.pay([{ address: sender, amount }])
    chain.mine()
  }
})

const pay = (fields: Partial<BitcoinIntent>): BitcoinIntent => ({
  intentType: 'transaction',
  type: 'send',
  sender,
  recipient: outside,
  amount: 10_000n,
  asset: { type: 'native' },
  ...fields,
})

async function check(intent: BitcoinIntent, customFeesParameters = {}) {
  const customFees = await bitcoinApi.estimateFees(context, intent, { customFeesParameters })
  const balances = [{ value: 25_300n, asset: { type: 'native' } }]
  const status = await bitcoinApi.validateIntent(context, intent, balances, { customFees })
  const names = Object.entries(status.errors).map(([field, { name }]) => [field, name])
  return { ...status, errors: Object.fromEntries(names), parameters: customFees.parameters }
}

test('everything is sent but for what costs more than it is worth', async () => {
  const rate = { feePerByte: 10n }
  const { errors, amount, estimatedFees, parameters } = await check(
    pay({ useAllAmount: true, amount: 0n }),
    rate,
  )
  expect(errors).toEqual({})
  expect(parameters).toMatchObject({ inputCount: 2, change: 0n, amount })
  expect(amount + estimatedFees).toBe(25_000n)
})

test('a fixed fee is paid whatever the size', async () => {
  const { estimatedFees, parameters } = await check(pay({}), { fixedFee: 777n })
  expect([estimatedFees, parameters?.change]).toEqual([777n, 14_523n])
})

test.each<[string, Partial<BitcoinIntent>, object, object]>([
  ['a payment', {}, {}, {}],
  ['a payment to nobody yet', { recipient: '' }, {}, { recipient: 'RecipientRequired' }],
  ['more than there is', { amount: 25_000n }, {}, { amount: 'NotEnoughBalance' }],
  ['nothing', { amount: 0n }, {}, { amount: 'AmountRequired' }],
  ['dust', { amount: 545n }, {}, { amount: 'DustLimit' }],
  ['a typed rate of 0', {}, { feesStrategy: 'custom', feePerByte: 0n }, { fees: 'FeeTooLow' }],
  ['another rate of 0, which is raised', {}, { feePerByte: 0n }, {}],
])('%s', async (_what, fields, rate, expected) => {
  expect((await check(pay(fields), rate)).errors).toEqual(expected)
})

test('the change of a waiting payment can be spent, and what others send cannot', async () => {
  const coin = listCoins(chain, 1).find(({ amount }) => amount === 20_000n)
  if (!coin) throw new Error('no coin')
  spend(chain, coin, [
    { address: outside, amount: 4_000n },
    { address: sender, amount: 15_000n },
  ])
  chain.pay([{ address: sender, amount: 90_000n }])
  const all = { useAllAmount: true, amount: 0n }
  const { amount, estimatedFees } = await check(pay(all), { feePerByte: 1n })
  expect(amount + estimatedFees).toBe(300n + 5_000n + 15_000n)
})

test('unspent outputs are read under any of their names', () => {
  const utxo = { hash: 'id', outputIndex: 1, value: new BigNumber(5) }
  const plain = { tx_id: 'id', vout: 1, value: 5 }
  const wrapped = { utxo: { hash: 'id', outputIndex: 1, value: '5' } }
  for (const entry of [plain, wrapped]) expect(readExplorerUtxo(entry, sender)).toMatchObject(utxo)
  const read = () => readExplorerUtxo({ coin: plain }, sender)
  expect(read).toThrow('explorer returned an unusable UTXO: {"coin":{"tx_id"')
})

describe('history', () => {
  test('has a value for each side of a payment', async () => {
    const coin = listCoins(chain, 1).find(({ amount }) => amount === 20_000n)
    if (!coin) throw new Error('no coin')
    spend(chain, coin, [
      { address: outside, amount: 4_000n },
      { address: sender, amount: 15_800n },
    ])
    chain.mine()
    const first = await bitcoinApi.listOperations(context, sender.toUpperCase(), { minHeight: 0 })
    expect(first.items.map(({ type, value }) => [type, value])).toEqual([
      ['OUT', 4_000n],
      ['IN', 20_000n],
    ])
    expect(first.items[0]).toMatchObject({ recipients: [outside], tx: { feesPayer: sender } })
    const cursor = first.next
    const { items, next } = await bitcoinApi.listOperations(context, sender, {
      minHeight: 0,
      cursor,
    })
    expect([items.map(({ value }) => value), next]).toEqual([[5_000n, 300n], undefined])

    const { transactions } = await bitcoinApi.getBlock(context, 4)
    const amounts = transactions[0]?.operations.map(({ address, amount }) => [address, amount])
    expect(amounts).toEqual([
      [sender, -4_000n],
      [outside, 4_000n],
    ])
  })

  test('shares the fee among those who pay', () => {
    const payers = ['first', 'second', 'third']
    const transaction: ExplorerTransaction = {
      id: '',
      received_at: '',
      fees: '10',
      inputs: payers.map(address => ({ output_hash: '', output_index: 0, address, value: '11' })),
      outputs: [{ output_index: 0, address: 'payee', value: '23' }],
    }
    const { operations, feesPayer } = summariseTransaction(transaction)
    expect(operations.map(({ amount }) => amount)).toEqual([-7n, -8n, -8n, 23n])
    expect(feesPayer).toBeUndefined()
  })
})
