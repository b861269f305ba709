import { FixedTransaction } from '@emurgo/cardano-serialization-lib-nodejs'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import type { CardanoAccount } from '#coins/cardano/account.ts'
import { getCardanoDeviceTransactionFields } from '#coins/cardano/device-fields.ts'
import { cardanoFamily } from '#coins/cardano/family.ts'
import type { CardanoTransaction } from '#coins/cardano/transaction.ts'
import { flattenAccounts, listTokenAccounts } from '#core/accounts/account-parts.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getLocalCoinApi } from '#core/coin-modules/coin-module-registry.ts'
import {
  getCryptoAssetsStore,
  setCryptoAssetsStore,
} from '#core/crypto-assets/crypto-assets-store.ts'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Account } from '#core/model/account.ts'
import type { Intent } from '#core/model/coin-api.ts'
import { openTestWallet, sumOperations } from '../../test-wallet.ts'
import { bytesAt, chain, friend, meadow, pools } from '../cardano.ts'
import { addressAt } from './cardano-app.ts'
import { clock, params } from './chain-rules.ts'
import { cardanoKey } from './keys.ts'

afterEach(() => vi.useRealTimers())

const ada = (amount: number) => new BigNumber(amount).shiftedBy(6)

async function openAccounts() {
  const wallet = await openTestWallet('cardano')
  const accounts: CardanoAccount[] = await wallet.scan()

  async function prepare(account: Account, patch: Partial<CardanoTransaction>) {
    const { bridge } = wallet
    const draft = bridge.updateTransaction(bridge.createTransaction(account), patch)
    const transaction = await bridge.prepareTransaction(account, draft)
    return { transaction, status: await bridge.getTransactionStatus(account, transaction) }
  }

  /** Until the chain has confirmed it. What was reviewed is what the account then lacks. */
  async function send(
    account: Account,
    patch: Partial<CardanoTransaction>,
    confirm: () => void = chain.close,
  ) {
    const { transaction, status } = await prepare(account, patch)
    expect(status.errors).toEqual({})
    const signedOperation = await wallet.sign(account, transaction)
    expectSound(signedOperation.signature, signedOperation.operation.hash)
    await wallet.bridge.broadcast({ account, signedOperation })
    confirm()
    const synced: CardanoAccount = await wallet.restore(await wallet.sync(account))
    // Until then it looked as it does now.
    const { blockHeight, date, extra, ...pending } = signedOperation.operation
    const { value, type, senders, recipients, fee } = pending
    expect(synced.operations).toContainEqual(
      expect.objectContaining({ value, type, senders, recipients, fee }),
    )
    return { synced, status }
  }
  return { wallet, accounts, prepare, send }
}

/** The next block comes between the history and what it says of the stake. */
function closeWhileReading(): void {
  const { fetch } = globalThis
  let hasHistory = false
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const path = String(request[0])
    if (path.includes('/delegation')) {
      await new Promise(resolve => setTimeout(resolve, 200))
      if (hasHistory) chain.close()
    }
    const response = await fetch(...request)
    hasHistory ||= path.endsWith('/transaction')
    return response
  })
  onTestFinished(() => void vi.unstubAllGlobals())
}

/** An independent library finds the same hash and true signatures. */
function expectSound(signed: string, hash: string): void {
  const transaction = FixedTransaction.from_hex(signed)
  expect(transaction.transaction_hash().to_hex()).toBe(hash)
  const witnesses = transaction.witness_set().vkeys()
  const count = witnesses?.len() ?? 0
  expect(count).toBeGreaterThan(0)
  for (let index = 0; index < count; index++) {
    const witness = witnesses?.get(index)
    const key = witness?.vkey().public_key()
    const signature = witness?.signature()
    expect(signature && key?.verify(transaction.transaction_hash().to_bytes(), signature)).toBe(
      true,
    )
  }
}

/** The history tells how each balance came about, but for rewards that nobody has taken yet. */
function expectComplete(account: CardanoAccount): void {
  const rewards = account.cardanoResources?.delegation?.rewards ?? 0
  expect(sumOperations(account).plus(rewards)).toEqual(account.balance)
  for (const token of listTokenAccounts(account))
    expect(sumOperations(token)).toEqual(token.balance)
}

test('a caller that knows one address reads it, and pays from it', async () => {
  const { wallet } = await openAccounts()
  const [api, context] = [await getLocalCoinApi('cardano'), createCoinApiContext('cardano')]
  const path = splitDerivationPath("1852'/1815'/1'/0/0")
  const sender = addressAt(path)
  const balances = await api.getBalance(context, sender)
  expect(balances).toMatchObject([
    { value: 803_250_000n, locked: 3_250_000n },
    { value: 5_250_000n, stake: { state: 'active', details: { ticker: 'HARB' } } },
  ])

  const asset = { type: 'native' }
  const transfer = { intentType: 'transaction', type: 'send', amount: 7_000_000n } as const
  const intent: Intent = { ...transfer, sender, recipient: friend, asset }
  const customFees = await api.estimateFees(context, intent)
  const status = await api.validateIntent(context, intent, balances, { customFees })
  expect(status).toMatchObject({ errors: {}, totalSpent: 7_000_000n + customFees.value })

  const { transaction } = await api.craftTransaction(context, intent)
  const { publicKey, sign } = cardanoKey(path)
  const signature = bytesToHex(sign(hexToBytes(await api.hashOf(context, transaction))))
  const pubkey = bytesToHex(publicKey)
  const signed = await api.combine(context, transaction, [signature], { pubkey })
  expectSound(signed, await api.broadcast(context, signed))
  chain.close()
  const [newest] = (await api.listOperations(context, sender, { minHeight: 0 })).items.toReversed()
  expect(newest).toMatchObject({ type: 'OUT', value: 7_000_000n, recipients: [friend] })

  const { items } = await api.getValidators(context)
  expect(items.map(({ name }) => name)).toEqual(pools.map(({ name }) => name))
  // What pools of this size pay on the real chain.
  for (const { apy = 0 } of items.slice(0, 3)) expect(apy).toBeGreaterThan(0.015)
  for (const { apy = 0 } of items) expect(apy).toBeLessThan(0.04)
  await wallet.sandbox.stop()
})

test('a token is sent, then all coins; the other tokens stay', async () => {
  const { wallet, accounts, prepare, send } = await openAccounts()
  // Many computers take the time of their place for that of the world.
  clock.ahead = 8 * 3_600_000
  onTestFinished(() => {
    clock.ahead = 0
  })
  const [account] = accounts as [CardanoAccount]
  expect(account.balance).toEqual(ada(1180.5))
  expect(account.freshAddressPath).toBe("1852'/1815'/0'/0/1")
  expectComplete(account)

  const holder = listTokenAccounts(account).find(({ token }) => token.id === meadow.id)
  const payment = { subAccountId: holder?.id ?? '', recipient: friend, amount: ada(100) }
  // A service that lies about the coins beside a token is seen before the device signs them.
  const dearer = { protocolParams: { utxoCostPerByte: params.utxoCostPerByte * 10 } }
  const reviewed = await prepare(account, payment)
  const transaction = { ...reviewed.transaction, ...dearer }
  const fields = getCardanoDeviceTransactionFields({ ...reviewed, account, transaction })
  expect(fields).toContainEqual({ type: 'text', label: 'ADA', value: '11.8956\u00a0ADA' })
  const { synced, status } = await send(account, payment)
  expect(status.totalSpent).toEqual(ada(100))
  const [sent] = listTokenAccounts(synced).filter(({ token }) => token.id === meadow.id)
  expect(sent?.balance).toEqual(ada(150))
  expect(sent?.operations[0]).toMatchObject({ type: 'OUT', recipients: [friend] })
  expectComplete(synced)

  const everything = { recipient: friend, useAllAmount: true }
  // The network refuses an output with nothing of a token.
  const subAccounts = listTokenAccounts(synced).map(one => ({ ...one, balance: ada(0) }))
  const subAccountId = subAccounts[0]?.id ?? ''
  const none = await prepare({ ...synced, subAccounts }, { ...everything, subAccountId })
  expect(none.status.errors.amount?.name).toBe('NotEnoughBalance')
  const most = await wallet.bridge.estimateMaxSpendable({ account: synced, transaction: {} })
  const emptied = await send(synced, everything)
  expect(emptied.status.amount).toEqual(most)
  expect(emptied.status.totalSpent).toEqual(synced.balance.minus(emptied.synced.balance))
  expect(listTokenAccounts(emptied.synced).map(({ balance }) => balance.toNumber())).toEqual(
    listTokenAccounts(synced).map(({ balance }) => balance.toNumber()),
  )
  expect(emptied.synced.spendableBalance.toNumber()).toBe(0)
  expectComplete(emptied.synced)
  const { status: refused } = await prepare(emptied.synced, everything)
  expect(refused.errors.amount?.name).toBe('CardanoMinAmountError')
  await wallet.sandbox.stop()
})

test('an account delegates, earns, gives its vote away and leaves with its rewards', async () => {
  chain.mint(bytesAt("0'/0/0"), 50_000_000n)
  const { wallet, accounts, prepare, send } = await openAccounts()
  const [account] = accounts as [CardanoAccount]
  const [harbour, north] = pools.map(({ poolId }) => poolId)

  const first = await send(account, { mode: 'delegate', poolId: harbour })
  expect(first.status.totalSpent).toEqual(account.balance.minus(first.synced.balance))
  expect(first.status.totalSpent.gt(ada(2))).toBe(true)
  expect(first.synced.cardanoResources?.delegation).toMatchObject({
    ticker: 'HARB',
    hasVote: false,
  })
  expectComplete(first.synced)

  const same = await prepare(first.synced, { mode: 'delegate', poolId: harbour })
  expect(same.status.errors.amount?.name).toBe('AlreadyDone')
  const reviewed = await prepare(first.synced, { mode: 'delegate', poolId: north })
  chain.endEpoch()
  // With rewards, the same payment would give the vote away.
  await expect(wallet.sign(first.synced, reviewed.transaction)).rejects.toMatchObject({
    name: 'ReviewedPaymentChanged',
  })
  // The rewards of an epoch that ends after the sync are known all the same.
  const blocked = await prepare(first.synced, { mode: 'undelegate' })
  expect(blocked.status.errors.amount?.name).toBe('CardanoVoteRequired')
  const voted = await send(first.synced, { mode: 'delegate', poolId: north })
  const rewards = voted.synced.cardanoResources?.delegation?.rewards
  expect(rewards?.gt(0)).toBe(true)
  expect(voted.synced.cardanoResources?.delegation).toMatchObject({
    ticker: 'NORTH',
    hasVote: true,
  })
  expectComplete(voted.synced)

  const left = await send(voted.synced, { mode: 'undelegate' }, closeWhileReading)
  const again = await prepare(left.synced, { mode: 'undelegate' })
  expect(again.status.errors.amount?.name).toBe('AlreadyDone')
  expect(left.synced.cardanoResources?.delegation).toBeUndefined()
  expect(left.synced.operations).toContainEqual(
    expect.objectContaining({ type: 'REWARD', value: rewards }),
  )
  const fee = left.status.estimatedFees
  expect(left.synced.balance).toEqual(voted.synced.balance.plus(ada(2)).minus(fee))
  expectComplete(left.synced)
  await wallet.sandbox.stop()
})

test('an odd record costs its line in the history, and no coins', async () => {
  const { wallet, accounts } = await openAccounts()
  const [account] = accounts as [CardanoAccount]
  const { fetch } = globalThis
  let count = 0
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const response = await fetch(...request)
    const spoilt = (await response.text()).replaceAll('"withdrawals":[]', list =>
      count++ ? list : '"withdrawals":[{}]',
    )
    return new Response(spoilt, response)
  })
  onTestFinished(() => void vi.unstubAllGlobals())
  const synced = await wallet.sync({ ...account, operations: [] })
  expect(synced.balance).toEqual(account.balance)
  expect(synced.operations).toHaveLength(account.operations.length - 1)
  await wallet.sandbox.stop()
})

test('what the account holds stays while nobody tells of tokens and of the network’s rules', async () => {
  const { wallet, accounts } = await openAccounts()
  const [account] = accounts as [CardanoAccount]
  const isDown = async () => {
    throw new Error('The service is down')
  }
  setCryptoAssetsStore({ ...getCryptoAssetsStore(), findTokenByAddressInCurrency: isDown })
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) =>
    String(request[0]).endsWith('/network/info')
      ? new Response(null, { status: 404 })
      : fetch(...request),
  )
  onTestFinished(() => void vi.unstubAllGlobals())
  const synced = await wallet.sync(account)
  expect(listTokenAccounts(synced).map(({ token }) => token.id)).toContain(meadow.id)
  expectComplete(synced)
  await wallet.sandbox.stop()
})

test('a payment ends as soon as another installation has spent its coins', async () => {
  const { wallet, accounts, prepare, send } = await openAccounts()
  const [account] = accounts as [CardanoAccount]
  const subAccountId = listTokenAccounts(account)[0]?.id
  const payment = {
    recipient: friend,
    amount: new BigNumber(2),
    ...(subAccountId && { subAccountId }),
  }
  const { transaction } = await prepare(account, payment)
  const { operation } = await wallet.sign(account, transaction)
  await send(account, { recipient: friend, amount: ada(3) })
  const waiting = addPendingOperation(account, operation)
  const list = (holders: typeof waiting) =>
    flattenAccounts([holders]).flatMap(({ pendingOperations }) => pendingOperations)
  expect(list(waiting)).toHaveLength(2)
  expect(list(await wallet.sync(waiting))).toEqual([])
  await wallet.sandbox.stop()
})

test('who signs too late is told so', async () => {
  const { wallet, accounts, prepare } = await openAccounts()
  const [account] = accounts as [CardanoAccount]
  const { transaction } = await prepare(account, { recipient: friend, amount: ada(2) })
  const signedOperation = await wallet.sign(account, transaction)
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 9 * 3_600_000 })
  const { explainSendError } = cardanoFamily
  const sending = wallet.bridge.broadcast({ account, signedOperation }).catch(explainSendError)
  expect(await sending).toMatchObject({ name: 'TransactionExpired' })
  await wallet.sandbox.stop()
})
