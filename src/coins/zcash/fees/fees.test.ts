import { beforeEach, expect, test } from 'vitest'
import type { BitcoinOutput } from '#coins/bitcoin/transaction-ends.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { ZcashAccount } from '../account.ts'
import { prepareTransaction } from '../bridge/prepare-transaction.ts'
import { getTransactionStatus } from '../bridge/transaction-status.ts'
import { zcashFamily } from '../family.ts'
import { createPrivateInfo, type ZcashPrivateInfo } from '../private-info.ts'
import { zcashSendFeatures } from '../send-features.ts'
import { createTransaction, updateTransaction, type ZcashTransaction } from '../transaction.ts'
import { conventionalFee, getMarginalFee } from './zip-317.ts'

registerCoinModules([zcashFamily])
const currency = getCryptoCurrencyById('zcash')
const shop = 't1XVXWCvpMgBvUaed4XDqWtgQgJSu1Ghz7F'
const friend =
  'u1ddnjsdcpm36r6aq79n3s68shjweksnmwtdltrh046s8m6xcws9ygyawalxx8n6hg6vegk0wh8zjnafxgh6msppjsljvyt0ynece3lvm0'

function holdCoins(values: number[], privateInfo?: ZcashPrivateInfo): ZcashAccount {
  const utxos = values.map((value, outputIndex): BitcoinOutput => {
    const coin = { hash: 'aa', outputIndex, address: shop, value: new BigNumber(value) }
    return { ...coin, blockHeight: 90, rbf: false, isChange: false }
  })
  const resources = { bitcoinResources: { utxos }, ...(privateInfo && { privateInfo }) }
  const balance = BigNumber.sum(0, ...values)
  return { ...makeTestAccount('xpub', { currency, balance, blockHeight: 3_400_000 }), ...resources }
}

function holdNotes(amounts: number[], blockHeight = 100, tip = 112): ZcashAccount {
  const ironwood_outputs = amounts.map((amount, index) => {
    const note = { memo: '', transfer_type: 'incoming', nullifier: `${index}` }
    return { ...note, amount: new BigNumber(amount) }
  })
  const decryptedData = { orchard_outputs: [], sapling_outputs: [], ironwood_outputs }
  const received = { id: 'bb', blockHash: '', timestamp: 0, fee: new BigNumber(0) }
  const transactions = [{ ...received, blockHeight, decryptedData }]
  const account = holdCoins([], {
    ...createPrivateInfo(),
    ufvk: 'uview1',
    lastProcessedBlock: tip,
    transactions,
  })
  return { ...account, balance: BigNumber.sum(...amounts) }
}

async function check(account: ZcashAccount, patch: Partial<ZcashTransaction>) {
  const draft = updateTransaction(createTransaction(), { recipient: shop, ...patch })
  const transaction = await prepareTransaction(account, draft)
  expect(await prepareTransaction(account, transaction)).toBe(transaction)
  const status = await getTransactionStatus(account, transaction)
  const names = Object.entries(status.errors).map(([field, { name }]) => `${field}: ${name}`)
  return {
    errors: names.join(),
    fee: transaction.zcashFee?.toNumber(),
    change: zcashSendFeatures(currency).coinControl?.getChange(status).toNumber(),
    amount: transaction.amount.toNumber(),
  }
}

const amount = (value: number) => ({ amount: new BigNumber(value) })
const fine = { errors: '' }

// The figures of ZIP 317 for its marginal fee of 5,000 zatoshis.
test.each([
  [{ transparentInputs: 1, transparentOutputs: 2 }, 10_000],
  [{ transparentInputs: 3, transparentOutputs: 2 }, 15_000],
  [{ transparentInputs: 1, outputs: 1 }, 15_000],
  [{ spends: 1, outputs: 2 }, 10_000],
  [{ spends: 4, outputs: 1, transparentOutputs: 1 }, 25_000],
])('the fee of %o is %i', (counts, fee) => {
  expect(conventionalFee(counts, new BigNumber(5000)).toNumber()).toBe(fee)
})

test.each([
  [3_590_098, undefined, 5000],
  [3_590_099, undefined, 1000],
  [3_590_098, 3_000_000, 5000],
  [9_000_000, null, 5000],
])('at height %i, with the change at %s, an action costs %i', (blockHeight, mainnetHeight, fee) => {
  const config = { status: { type: 'active' }, zip2009: { mainnetHeight } }
  KovaConfig.setAllOverrides({ config_currency_zcash: config })
  expect(getMarginalFee({ ...holdCoins([]), blockHeight }).toNumber()).toBe(fee)
})

beforeEach(() => KovaConfig.setAllOverrides({}))

test('transparent payments spend all coins, up to 32 of them', async () => {
  const account = holdCoins([50_000, 30_000, 20_000])
  expect(await check(account, amount(70_000))).toMatchObject({
    ...fine,
    fee: 15_000,
    change: 15_000,
  })
  // Nobody takes change of less than 54 zatoshis.
  expect(await check(account, amount(84_960))).toMatchObject({ ...fine, fee: 15_040, change: 0 })
  expect(await check(account, { useAllAmount: true })).toMatchObject({ ...fine, amount: 85_000 })
  expect((await check(account, amount(86_000))).errors).toBe('amount: NotEnoughBalance')
  expect((await check(account, amount(53))).errors).toBe('amount: ZcashAmountBelowDustThreshold')
  expect((await check(account, amount(54))).errors).toBe('')
  const many = holdCoins(Array.from({ length: 33 }, () => 100_000))
  expect((await check(many, amount(3_100_000))).errors).toBe('amount: ZcashSendTooLarge')
})

test('coins that do not pay the fee lack more than a smaller amount', async () => {
  expect((await check(holdCoins([10_000]), amount(60))).errors).toBe('amount: NotEnoughGas')
  expect((await check(holdNotes([9_000]), amount(60))).errors).toBe('amount: NotEnoughGas')
  // The other balance has enough.
  expect((await check(holdNotes([90_000]), amount(60))).errors).toBe('amount: NotEnoughBalance')
})

test('private payments spend notes that are 12 blocks old', async () => {
  const privately = { sender: 'private', recipient: friend } as const
  const account = holdNotes([40_000, 30_000, 20_000])
  const payment = { ...privately, ...amount(55_000) }
  expect(await check(account, payment)).toMatchObject({ ...fine, fee: 10_000, change: 5_000 })
  // Small change that nobody needs is no reason to refuse.
  const dusty = holdNotes([100_000_000, ...Array.from({ length: 100 }, () => 4000)])
  expect(await check(dusty, { ...privately, ...amount(99_980_000) })).toMatchObject(fine)
  expect((await check(dusty, { ...privately, ...amount(100_150_000) })).errors).toBe(
    'amount: ZcashSendTooLarge',
  )
  const young = holdNotes([40_000, 30_000], 101)
  expect((await check(young, payment)).errors).toBe('amount: ZcashNotesNotYetSpendable')
  expect((await check(young, { ...payment, ...amount(90_000) })).errors).toBe(
    'amount: NotEnoughBalance',
  )
  const spent = [{ extra: { shieldedNullifiers: ['0'] } }]
  const pending = { ...account, pendingOperations: spent as never }
  expect((await check(pending, payment)).errors).toBe('amount: NotEnoughBalance')
})

test.each<[string, Partial<ZcashTransaction>, string]>([
  [
    'a private recipient without a key',
    { recipient: friend },
    'recipient: ZcashShieldedKeyMissing',
  ],
  ['no private balance', { sender: 'private' }, 'account: ZcashSyncIncomplete'],
  [
    'a memo of 513 bytes',
    { recipient: friend, memo: `${'é'.repeat(256)}!` },
    'transaction: ZcashMemoTooLong,recipient: ZcashShieldedKeyMissing',
  ],
])('%s', async (_, patch, errors) => {
  expect((await check(holdCoins([50_000]), { ...amount(1000), ...patch })).errors).toBe(errors)
})

test('the type follows from sender and recipient, and only private payments carry a memo', () => {
  const first = updateTransaction(createTransaction(), { recipient: friend, memo: 'Hi' })
  expect(first).toMatchObject({ transferType: 'transparent-to-shielded', memo: 'Hi' })
  const second = updateTransaction(first, { sender: 'private' })
  expect(second).toMatchObject({ transferType: 'shielded', memo: 'Hi' })
  const third = updateTransaction(second, { recipient: '' })
  expect(third.transferType).toBe('shielded-to-transparent')
  expect(Object.keys(third)).not.toContain('memo')
  expect(updateTransaction(third, { recipient: '' })).toBe(third)
})
