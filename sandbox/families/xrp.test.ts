import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { encode, encodeAccountID } from 'xrpl'
import { submitSignedTransaction } from '#coins/xrp/transaction/broadcast.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getLocalCoinApi } from '#core/coin-modules/coin-module-registry.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Account } from '#core/model/account.ts'
import { getSigned, openTestWallet } from '../test-wallet.ts'
import { exchange, ledger } from './xrp.ts'

const stranger = encodeAccountID(Buffer.alloc(20, 'stranger'))
const xrp = (amount: number) => new BigNumber(amount).shiftedBy(6)

let wallet: Awaited<ReturnType<typeof openTestWallet>>
let funded: Account
let empty: Account

beforeAll(async () => {
  wallet = await openTestWallet('ripple')
  const accounts = await wallet.scan()
  ;[funded, empty] = accounts as [Account, Account]
})
afterEach(() => void vi.restoreAllMocks())
afterAll(() => wallet.sandbox.stop())

type Payment = { from?: () => Account; to?: string; amount?: number; memo?: string }

test.each<[string, Payment, object]>([
  ['all but the reserve', { amount: 290.49999 }, {}],
  [
    'a drop of the reserve',
    { amount: 290.499991 },
    { amount: { name: 'NotEnoughSpendableBalance', minimumAmount: '1\u00a0XRP' } },
  ],
  [
    'an account that nobody has funded',
    { from: () => empty },
    { amount: { name: 'NotEnoughSpendableBalance' } },
  ],
  [
    'too little to open an account',
    { to: stranger, amount: 0.5 },
    {
      amount: { name: 'NotEnoughBalanceBecauseDestinationNotCreated', minimalAmount: '1\u00a0XRP' },
    },
  ],
  ['enough to open one', { to: stranger, amount: 1 }, {}],
  ['no tag for an exchange', { memo: '' }, { transaction: { name: 'XrpDestinationTagRequired' } }],
  ['a tag that is none', { memo: '0x1' }, { transaction: { name: 'XrpInvalidDestinationTag' } }],
  [
    'a tag that is too long',
    { memo: '4294967296' },
    { transaction: { name: 'XrpInvalidDestinationTag' } },
  ],
  [
    'an address of another chain',
    { to: '0x01' },
    { recipient: { name: 'InvalidAddress', currencyName: 'XRP' } },
  ],
])('%s', async (_case, { from = () => funded, to = exchange, amount = 2, memo = '0' }, errors) => {
  const payment = { recipient: to, amount: xrp(amount), memo }
  const transaction = await wallet.prepare(from(), payment)
  const status = await wallet.bridge.getTransactionStatus(from(), transaction)
  expect(Object.keys(status.errors)).toEqual(Object.keys(errors))
  expect(status.errors).toMatchObject(errors)
})

test('a payment that no ledger takes in time is over, and its money free again', async () => {
  const payment = { recipient: exchange, amount: xrp(200), memo: '7' }
  const transaction = await wallet.prepare(funded, payment)
  const signedOperation = await wallet.sign(funded, transaction)
  const waiting = addPendingOperation(funded, { ...signedOperation.operation, hash: 'LOST' })
  const { estimateMaxSpendable } = wallet.bridge
  expect(await estimateMaxSpendable({ account: funded })).toEqual(xrp(290.49999))
  expect(await estimateMaxSpendable({ account: waiting })).toEqual(xrp(90.49998))

  for (let closed = 0; closed <= 20; closed++) ledger.close()
  expect((await wallet.sync(waiting)).pendingOperations).toHaveLength(1)
  ledger.close()
  const late = wallet.bridge.broadcast({ account: funded, signedOperation })
  await expect(late).rejects.toMatchObject({ name: 'TransactionExpired' })
  const synced = await wallet.sync(await wallet.sync(waiting))
  expect(synced.pendingOperations).toMatchObject([{ missingSince: expect.any(Number) }])
  expect(await estimateMaxSpendable({ account: synced })).toEqual(xrp(290.49999))

  const again = await wallet.sign(synced, transaction)
  await wallet.bridge.broadcast({ account: synced, signedOperation: again })
  ledger.close()
  expect((await wallet.sync(synced)).balance).toEqual(xrp(291.5 - 200.00001))
})

/** Takes the place of the node for the next one. The wallet asks for more, such as its device. */
function answerPayment(answer: (send: () => Promise<Response>) => Promise<Response>): void {
  const { fetch } = globalThis
  let isAnswered = false
  vi.spyOn(globalThis, 'fetch').mockImplementation((...request) => {
    const send = () => fetch(...request)
    if (isAnswered || !String(request[1]?.body).includes('"submit"')) return send()
    isAnswered = true
    return answer(send)
  })
}

test.each([
  ['noNetwork', 'NetworkDown'],
  ['invalidTransaction', 'Error'],
])('a node that answers %s has given a verdict or not', async (error, expected) => {
  const signedOperation = await wallet.sign(
    funded,
    await wallet.prepare(funded, { recipient: exchange, amount: xrp(1), memo: '7' }),
  )
  const answer = { result: { status: 'error', error } }
  answerPayment(async () => Response.json(answer))
  const sent = submitSignedTransaction(createCoinApiContext('ripple'), signedOperation.signature)
  await expect(sent).rejects.toMatchObject({ name: expected })
})

test('a payment that the node has counts as sent, or it would be made twice', async () => {
  const account = await wallet.sync(funded)
  const payment = { recipient: exchange, amount: xrp(1), memo: '7' }
  const transaction = await wallet.prepare(account, payment)
  const first = await wallet.sign(account, transaction)
  const waiting = addPendingOperation(account, first.operation)
  const second = await wallet.sign(waiting, transaction)

  // The node waits for the one before, and its answer to that one is lost.
  const early = await wallet.bridge.broadcast({ account, signedOperation: second })
  answerPayment(async send => {
    await send()
    throw new TypeError('the connection is gone')
  })
  const unanswered = await wallet.bridge.broadcast({ account, signedOperation: first })

  ledger.close()
  const { operations, balance } = await wallet.sync(account)
  const hashes = operations.slice(0, 2).map(({ hash }) => hash)
  expect(hashes).toEqual([early.hash, unanswered.hash])
  expect(balance).toEqual(account.balance.minus(xrp(2.00002)))
})

test('an app may have a transaction signed that goes to the device in several pieces', async () => {
  const transaction = encode({
    TransactionType: 'Payment',
    Account: funded.freshAddress,
    Destination: exchange,
    DestinationTag: 1,
    Amount: '5',
    Memos: [{ Memo: { MemoData: 'AB'.repeat(700) } }],
  })
  const request = { account: funded, transaction, deviceId: '' }
  const signedOperation = await getSigned(wallet.bridge.signRawOperation(request))
  const { hash } = await wallet.bridge.broadcast({ account: funded, signedOperation })
  ledger.close()
  const { operations } = await wallet.sync(funded)
  expect(operations[0]).toMatchObject({ hash, value: new BigNumber(15), extra: { memo: '1' } })
})

test('a ledger tells what each of its payments moved', async () => {
  const { getBlock } = await getLocalCoinApi('ripple')
  const { transactions } = await getBlock(createCoinApiContext('ripple'), 1)
  const movements = transactions.map(({ operations }) => operations.map(({ amount }) => amount))
  expect(movements[0]).toEqual([-250_000_000n, 250_000_000n])
})

test('a node that invents a distant ledger gets no signature', async () => {
  const transaction = await wallet.prepare(funded, {
    recipient: exchange,
    amount: xrp(2),
    memo: '1',
  })
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (url: string, request?: RequestInit) => {
    const asked = await new Response(request?.body).text()
    if (!asked.includes('ledger_current')) return fetch(url, request)
    return Response.json({ result: { status: 'success', ledger_current_index: 900_000_000 } })
  })
  await expect(wallet.sign(funded, transaction)).rejects.toThrow('UntrueChainData')
  vi.unstubAllGlobals()
})

test('a node that is down takes nothing from the account', async () => {
  await wallet.sandbox.stop()
  await expect(wallet.sync(funded)).rejects.toMatchObject({ name: 'NetworkDown' })
})
