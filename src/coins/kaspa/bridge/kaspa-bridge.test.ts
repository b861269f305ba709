import { lastValueFrom } from 'rxjs'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { applyAccountShape } from '#core/bridge-builders/account-shape.ts'
import { decorateAccountBridge } from '#core/bridges/bridge-decoration.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge, FamilyBridge } from '#core/model/account-bridge.ts'
import { createKaspaChain, type KaspaChain } from '#sandbox/families/kaspa/chain.ts'
import type { KaspaAccount } from '../account.ts'
import { addressFromScriptPublicKey } from '../address.ts'
import { toSubmissionForm } from '../device-transaction.ts'
import { kaspaSetup } from '../setup.ts'
import { lockOf, serveTestIndexer, signInputs, testXpub } from '../testing/test-account.ts'
import { rememberSignedAmounts } from '../transaction/check-amounts.ts'
import { createTransaction, type KaspaTransaction } from '../transaction.ts'
import { getAccountShape } from './account-shape.ts'
import { buildDeviceTransaction, describeOperation } from './sign-operation.ts'

const bridge = decorateAccountBridge(
  kaspaSetup.accountBridge as FamilyBridge,
) as unknown as AccountBridge<KaspaTransaction, KaspaAccount>
const currency = getCryptoCurrencyById('kaspa')
const recipient = addressFromScriptPublicKey(`20${'33'.repeat(32)}ac`)
const KAS = 100_000_000

let chain: KaspaChain
const indexer = serveTestIndexer(() => chain)
beforeEach(() => {
  // A block comes when a test closes one, however long the test takes.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  chain = createKaspaChain()
  indexer.losesAnswers = false
})
afterEach(() => vi.useRealTimers())

function mint(coins: number, amount: number): void {
  for (let index = 0; index < coins; index++) chain.mint(lockOf(0, index % 5), BigInt(amount))
}

async function scan(): Promise<KaspaAccount> {
  const info = { currency, index: 0, address: '', derivationPath: '', derivationMode: '' }
  const rest = { publicKey: testXpub }
  const shape = await getAccountShape({ ...info, rest }, { paginationConfig: {} })
  return applyAccountShape(makeTestAccount(testXpub, { currency }), shape as KaspaAccount)
}

const sync = async (account: KaspaAccount): Promise<KaspaAccount> =>
  (await lastValueFrom(bridge.sync(account, { paginationConfig: {} })))(account)

async function pay(account: KaspaAccount, fields: Partial<KaspaTransaction>) {
  const transaction = { ...createTransaction(), recipient, ...fields }
  const prepared = await bridge.prepareTransaction(account, transaction)
  const status = await bridge.getTransactionStatus(account, prepared)
  const names = Object.values({ ...status.errors, ...status.warnings }).map(({ name }) => name)
  return { prepared, status, names }
}

async function send(account: KaspaAccount, transaction: KaspaTransaction) {
  const built = await buildDeviceTransaction(account, transaction)
  signInputs(built).forEach((signature, index) => {
    Object.assign(built.inputs[index] ?? {}, { signature })
  })
  const operation = describeOperation(account.id, built)
  const signedOperation = { operation, signature: JSON.stringify(toSubmissionForm(built)) }
  return bridge.broadcast({ account, signedOperation })
}

type Numbers = { amount?: number; rate?: number }

describe('an account of 120 coins', () => {
  let account: KaspaAccount
  beforeEach(async () => {
    mint(120, KAS)
    account = await scan()
  })

  test('sends what 88 of them hold, and says that this is not all', async () => {
    const { prepared, status, names } = await pay(account, { useAllAmount: true })
    expect(names).toEqual(['KaspaUtxoLimitWarning'])
    expect(status.totalSpent.toNumber()).toBe(88 * KAS)
    const { hash, value } = await send(account, prepared)
    expect(value).toEqual(status.totalSpent)
    expect(chain.findPayment(hash)?.outputs).toMatchObject([
      { amount: BigInt(status.amount.toFixed()) },
    ])
  })

  type Row = [
    string,
    Pick<Partial<KaspaTransaction>, 'recipient' | 'feesStrategy'> & Numbers,
    string[],
  ]
  test.each<Row>([
    ['more than 88 of them hold', { amount: 100 * KAS }, ['KaspaUtxoLimitExceeded']],
    ['more than it has', { amount: 121 * KAS }, ['NotEnoughBalance']],
    // Change of 0.01 would be too small, and there is no place for another coin.
    ['so much that a little is left', { amount: 87.99 * KAS }, ['KaspaUtxoLimitExceeded']],
    ['too little', { amount: KAS / 5 - 1 }, ['KaspaAmountBelowDust']],
    ['to a wrong address', { recipient: recipient.replace(/.$/, 'q') }, ['InvalidAddress']],
    ['at no rate', { feesStrategy: 'custom' }, ['FeeNotLoaded']],
    ['at a rate of zero', { feesStrategy: 'custom', rate: 0 }, ['FeeRequired']],
    ['at a very high rate', { feesStrategy: 'custom', rate: 9000 }, ['FeeTooHigh']],
    ['at a rate with a fraction', { feesStrategy: 'custom', rate: 1.0001 }, []],
  ])('sends %s', async (_what, { amount = KAS * 1.5, rate, ...fields }, expected) => {
    const customFeeRate = rate === undefined ? undefined : new BigNumber(rate)
    const payment = { ...fields, amount: new BigNumber(amount), customFeeRate }
    const { prepared, status, names } = await pay(account, payment)
    expect(names).toEqual(expected)
    if (names.length > 0) return
    await send(account, prepared)
    expect(status.estimatedFees.isInteger()).toBe(true)
  })
})

test.each([
  [2000, { name: 'NotEnoughGas', coin: 'KAS', fee: '0.00008226\u00a0KAS' }],
  [0.19 * KAS, { name: 'NotEnoughBalance', textContext: 'all' }],
  [0.3 * KAS, { name: 'NotEnoughBalance', textContext: undefined }],
])('whoever has %i sompi and types too much reads what helps', async (held, expected) => {
  mint(2, held / 2)
  const { status } = await pay(await scan(), { amount: new BigNumber(KAS) })
  expect({ textContext: undefined, ...status.errors.amount }).toMatchObject(expected)
})

test('what was mined can be spent when the chain has grown by a thousand blocks', async () => {
  chain.mint(lockOf(0, 0), BigInt(5 * KAS), true)
  const account = await scan()
  expect(account.balance).toEqual(new BigNumber(5 * KAS))
  for (let blocks = 1; blocks < 1000; blocks++) chain.close()
  const payment = { amount: new BigNumber(KAS) }
  expect((await pay(account, payment)).names).toEqual(['NotEnoughBalance'])
  chain.close()
  expect((await pay(account, payment)).names).toEqual([])
})

test('a coin that the device cannot be told exactly is not offered for payment', async () => {
  mint(1, 2 ** 53 + 2)
  const { names } = await pay(await scan(), { amount: new BigNumber(KAS) })
  expect(names).toEqual(['KaspaAmountTooLarge'])
})

test('a second payment leaves alone what the first one has just spent', async () => {
  mint(2, 5 * KAS)
  let account: Account = await scan()
  for (let count = 0; count < 2; count++) {
    const { prepared, names } = await pay(account, { amount: new BigNumber(KAS) })
    expect(names).toEqual([])
    account = addPendingOperation(account, await send(account, prepared))
  }
  const { names } = await pay(account, { amount: new BigNumber(KAS) })
  expect(names).toEqual(['PreviousTransactionPending'])
})

test('the device signs the amount and the fee that the user has reviewed', async () => {
  const restart = (coins: number, amount: number) => {
    chain = createKaspaChain()
    mint(coins, amount)
  }
  mint(4, 2 * KAS)
  const account = await scan()
  const sign = async ({ prepared, status }: Awaited<ReturnType<typeof pay>>) => {
    const { outputs, fee } = await buildDeviceTransaction(account, prepared, status)
    return { amount: outputs[0]?.value, fee }
  }

  const everything = await pay(account, { useAllAmount: true })
  const { amount, estimatedFees } = everything.status
  mint(1, KAS)
  expect(await sign(everything)).toEqual({
    amount: amount.toNumber(),
    fee: estimatedFees.toNumber(),
  })
  restart(3, 2 * KAS)
  await expect(sign(everything)).rejects.toThrow('ReviewedPaymentChanged')

  restart(4, 2 * KAS)
  const some = await pay(account, { amount: new BigNumber(3 * KAS) })
  // One coin in place of two costs less, eight cost more.
  restart(1, 8 * KAS)
  expect((await sign(some)).fee).toBeLessThan(some.status.estimatedFees.toNumber())
  restart(8, KAS)
  await expect(sign(some)).rejects.toThrow('ReviewedPaymentChanged')
})

test('a coin is signed under its true amount, or never under two', async () => {
  mint(1, 20 * KAS)
  let account = await scan()
  const build = () => {
    const transaction = { ...createTransaction(), recipient, feesStrategy: 'custom' as const }
    const [amount, customFeeRate] = [new BigNumber(0.5 * KAS), new BigNumber(1)]
    return buildDeviceTransaction(account, { ...transaction, amount, customFeeRate })
  }
  const understate = () => {
    const { listCoins } = chain
    chain.listCoins = script => listCoins(script).map(coin => ({ ...coin, amount: BigInt(KAS) }))
  }
  const { listCoins } = chain
  understate()
  await expect(build()).rejects.toThrow('UntrueChainData')
  chain.listCoins = listCoins
  expect((await build()).inputs[0]?.value).toBe(20 * KAS)

  // Nobody tells how the next one was made.
  chain = createKaspaChain()
  chain.findPayment = () => undefined
  chain.mint(lockOf(0, 1), BigInt(20 * KAS))
  const { inputs } = await build()
  rememberSignedAmounts(inputs)
  account = await sync(account)
  expect(Object.values(account.signedAmounts ?? {})).toEqual([20 * KAS])
  understate()
  await expect(build()).rejects.toThrow('UntrueChainData')
})

test('a payment whose answer was lost counts as sent', async () => {
  mint(2, 5 * KAS)
  const account = await scan()
  const { prepared } = await pay(account, { amount: new BigNumber(KAS) })
  indexer.losesAnswers = true
  const { hash } = await send(account, prepared)
  expect(chain.findPayment(hash)).toBeDefined()
})

test('a payment has its whole amount, though one address is said to have nothing new', async () => {
  mint(2, 5 * KAS)
  const mintedAt = Date.now()
  vi.setSystemTime(mintedAt + 5 * 60 * 60 * 1000)
  const account = await scan()
  const { prepared, status } = await pay(account, { amount: new BigNumber(7 * KAS) })
  await send(account, prepared)
  chain.close()

  const { fetch } = globalThis
  const firstAddress = addressFromScriptPublicKey(lockOf(0, 0))
  const tellLate = (_key: string, value: { address?: string; lastTxBlockTime?: number }) =>
    value?.lastTxBlockTime && value.address === firstAddress
      ? { ...value, lastTxBlockTime: mintedAt }
      : value
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const answer = await fetch(...request)
    return Response.json(JSON.parse(await answer.text(), tellLate), answer)
  })
  const [paid] = (await sync(account).finally(() => vi.stubGlobal('fetch', fetch))).operations
  expect(paid).toMatchObject({ type: 'OUT', value: status.totalSpent })
})

test('a received payment that the chain took back leaves the history', async () => {
  mint(1, KAS)
  const before = await scan()
  mint(1, 7 * KAS)
  const account = await sync(before)
  expect(account.operations).toHaveLength(2)
  chain.reorganise()
  const after = await sync(account)
  expect(after.operations).toEqual(before.operations)
  expect(after.balance).toEqual(new BigNumber(KAS))
})

test('later syncs ask for what is new, until the account is cleared', async () => {
  chain.mint(lockOf(0, 185), BigInt(KAS))
  const first = await scan()
  // The next row of addresses was looked at, and nothing is skipped by going on there.
  expect(first.freshAddressPath).toBe("44'/111111'/0'/0/200")

  const later = { ...first, lastSyncTimestamp: Date.now() + 3 * 60 * 60 * 1000 }
  indexer.asked.length = 0
  expect((await sync(later)).operations).toEqual(first.operations)
  const isHistory = (path: string) => path.endsWith('full-transactions-page')
  expect(indexer.asked.filter(isHistory)).toEqual([])

  const cleared = { ...later, operations: [], operationsCount: 0, blockHeight: 0 }
  expect((await sync(cleared)).operations).toHaveLength(1)
})
