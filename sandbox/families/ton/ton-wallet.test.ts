import { createPublicKey, verify } from 'node:crypto'
import { Address, beginCell, Cell, loadMessage } from '@ton/core'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { JETTON_TRANSFER_COINS, JETTON_TRANSFER_GAS } from '#coins/ton/amounts.ts'
import { tonFamily } from '#coins/ton/family.ts'
import type { TonTransaction } from '#coins/ton/transaction.ts'
import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { withoutMissing } from '#core/bridges/beside-missing.ts'
import { isWithoutAnswer } from '#core/errors/without-answer.ts'
import type { Account } from '#core/model/account.ts'
import { openTestWallet, sumOperations } from '../../test-wallet.ts'
import { friend, openChain } from '../ton.ts'
import { startTonChain } from './chain.ts'

const one = new BigNumber(1e9)
const comment = { isEncrypted: false, text: 'Thanks!' }

let wallet: Awaited<ReturnType<typeof openTestWallet>>
let account: Account
let savings: Account
beforeEach(async () => {
  wallet = await openTestWallet('ton')
  ;[account, savings] = (await wallet.scan()) as [Account, Account]
})
afterEach(async () => {
  vi.useRealTimers()
  await wallet.sandbox.stop()
})

async function prepare(patch: Partial<TonTransaction>) {
  const { bridge } = wallet
  const draft = bridge.updateTransaction(bridge.createTransaction(account), patch)
  const transaction = await bridge.prepareTransaction(account, draft)
  return { transaction, status: await bridge.getTransactionStatus(account, transaction) }
}

async function send(patch: Partial<TonTransaction>) {
  const { transaction, status } = await prepare(patch)
  expect(status.errors).toEqual({})
  const signedOperation = await wallet.sign(account, transaction)
  const operation = await wallet.bridge.broadcast({ account, signedOperation })
  const waiting = await wallet.restore(addPendingOperation(account, operation))
  return { signedOperation, operation, synced: await wallet.sync(waiting) }
}

/** The history tells how each balance came about. */
function expectComplete(account: Pick<Account, 'balance' | 'operations'>) {
  expect(sumOperations(account)).toEqual(account.balance)
}

test('jettons arrive with their comment, and their history says what they cost', async () => {
  const [usdt] = listTokenAccounts(account)
  expect(usdt).toMatchObject({ balance: new BigNumber(250e6), operations: [{ type: 'IN' }] })
  const amount = new BigNumber(60e6)
  const patch = { subAccountId: usdt?.id ?? '', recipient: friend, amount, comment }
  const { warnings } = (await prepare(patch)).status
  expect(warnings).toMatchObject({ amount: { name: 'TonJettonTransferWarning' } })
  const { operation, synced } = await send(patch)

  expect(synced.pendingOperations).toEqual([])
  const [after] = listTokenAccounts(synced)
  expect(after).toMatchObject({ balance: new BigNumber(190e6), pendingOperations: [] })
  const sent = { type: 'OUT', value: amount, recipients: [friend], hash: operation.hash }
  expect(after?.operations[0]).toMatchObject({ ...sent, extra: { comment } })
  const cost = synced.operations.find(({ hash }) => hash === operation.hash)
  expect(cost).toMatchObject({ type: 'FEES', subOperations: [{ type: 'OUT' }] })
  for (const one of [synced, ...listTokenAccounts(synced)]) expectComplete(one)

  const chain = await openChain()
  const friends = await chain.getJettons(Address.parse(friend))
  expect(friends).toMatchObject([{ balance: 60_000_000n }])
})

test('jettons that the account no longer has are not paid, and the history says so', async () => {
  const { id = '', balance = one } = listTokenAccounts(account)[0] ?? {}
  const patch = { subAccountId: id, recipient: friend, amount: balance.plus(1) }
  const signedOperation = await wallet.sign(account, (await prepare(patch)).transaction)
  const { hash } = await wallet.bridge.broadcast({ account, signedOperation })
  const synced = await wallet.sync(account)
  const [usdt] = listTokenAccounts(synced)
  expect(usdt?.operations[0]).toMatchObject({ hash, type: 'OUT', hasFailed: true })
  for (const one of [synced, ...listTokenAccounts(synced)]) expectComplete(one)
})

test('the least coins that jettons need bring them to their recipient', async () => {
  const chain = await openChain()
  const contract = await chain.getContract(Address.parse(account.freshAddress))
  contract.balance = JETTON_TRANSFER_COINS + JETTON_TRANSFER_GAS
  account = await wallet.sync(account)
  const [usdt] = listTokenAccounts(account)
  const amount = new BigNumber(1e6)
  const { synced } = await send({ subAccountId: usdt?.id ?? '', recipient: friend, amount })
  expect(listTokenAccounts(synced)[0]?.balance).toEqual(usdt?.balance.minus(amount))
  contract.balance = 10n ** 11n
})

test('what the balance no longer covers is not paid, and the history says so', async () => {
  const { transaction } = await prepare({ recipient: friend, amount: one })
  const signedOperation = await wallet.sign(account, transaction)
  const contract = await (await openChain()).getContract(Address.parse(account.freshAddress))
  const { balance } = contract
  contract.balance = 10n ** 8n
  const { hash } = await wallet.bridge.broadcast({ account, signedOperation })
  const { operations } = await wallet.sync(account)
  expect(operations[0]).toMatchObject({ hash, type: 'FEES', hasFailed: true })
  contract.balance = balance
})

test('what is no address has a fee, but is never signed', async () => {
  const { transaction, status } = await prepare({ recipient: 'nobody', amount: one })
  expect(status.estimatedFees.gt(0)).toBe(true)
  expect(status.errors).toMatchObject({ recipient: { name: 'InvalidAddress' } })
  await expect(wallet.sign(account, transaction)).rejects.toThrow('nobody is no address')
})

test('all coins leave, with a signature that holds and nothing left behind', async () => {
  account = savings
  const { warnings } = (await prepare({ useAllAmount: true, recipient: friend })).status
  expect(warnings).toMatchObject({ amount: { name: 'WholeBalanceWarning' } })
  const { signedOperation, synced } = await send({ useAllAmount: true, recipient: friend, comment })
  expect(synced.balance.toNumber()).toBe(0)
  expect(synced.operations[0]).toMatchObject({ type: 'OUT', extra: { comment } })
  expectComplete(synced)

  const { body } = loadMessage(Cell.fromBase64(signedOperation.signature).beginParse())
  const slice = body.beginParse()
  const signature = slice.loadBuffer(64)
  const x = Buffer.from(account.xpub ?? '', 'hex').toString('base64url')
  const key = createPublicKey({ key: { kty: 'OKP', crv: 'Ed25519', x }, format: 'jwk' })
  const order = beginCell().storeSlice(slice).endCell()
  expect(verify(null, order.hash(), key, signature)).toBe(true)
})

test('a payment happens once, and not after its time', async () => {
  const { bridge } = wallet
  const { transaction } = await prepare({ recipient: friend, amount: one })
  const [first, second] = [
    await wallet.sign(account, transaction),
    await wallet.sign(account, { ...transaction, amount: one.times(2) }),
  ]
  const send = (signedOperation: typeof first) => bridge.broadcast({ account, signedOperation })
  const explain = (error: Error) =>
    isWithoutAnswer(error) ? error.name : tonFamily.explainSendError?.(error)?.name

  const { hash } = await send(first)
  expect(await send(first)).toMatchObject({ hash }) // as after a lost answer
  const paying = addPendingOperation(account, first.operation)
  expect((await bridge.getTransactionStatus(paying, transaction)).errors).toMatchObject({
    amount: { name: 'PreviousTransactionPending' },
  })
  expect(await send(second).catch(explain)).toBe('UsedNonceError')

  const late = await wallet.sign(account, transaction)
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 601_000 })
  expect(await send(late).catch(explain)).toBe('TransactionExpired')
  const waiting = addPendingOperation(account, { ...late.operation, hash: 'late' })
  const latest = await wallet.sync(waiting)
  vi.setSystemTime(Date.now() + 1)
  const synced = await wallet.sync(latest)
  expect(withoutMissing(synced).pendingOperations).toEqual([])
})

test('who has a slow clock can pay', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 3_600_000 })
  const { operation, synced } = await send({ recipient: friend, amount: one })
  expect(synced.operations[0]).toMatchObject({ hash: operation.hash })
})

test('a chain that starts another day has the same first payments', async () => {
  const owners = [account, savings].map(({ freshAddress }) => Address.parse(freshAddress))
  const start = async () =>
    (await startTonChain(owners)).entries.map(({ transaction }) =>
      transaction.hash().toString('hex'),
    )
  const hashes = await start()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 24 * 3_600_000 })
  expect(await start()).toEqual(hashes)
})
