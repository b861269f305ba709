import { createHash } from 'node:crypto'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { fromAccountRaw, toAccountRaw } from '#core/accounts/account-raw.ts'
import { withRecentOperations } from '#core/accounts/recent-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SwapHistoryEntry } from '#core/model/swap-history.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import { fetchCurrencyFrom } from './currencies.ts'
import { refreshAccountSwaps } from './refresh-swap-history.ts'
import { initSwapStatusPollingState, swapStatusPollingReducer } from './status-polling.ts'
import { addSwapToAccount, groupSwapHistoryByDay } from './swap-history.ts'
import { createSwapIntentHashes } from './swap-reports.ts'
import { resolveSwapTransactionStatus } from './swap-status.ts'

let answers: unknown
const asked: { url: URL; body: unknown }[] = []
beforeEach(() => {
  asked.length = 0
  setEnv('SWAP_API_BASE', 'https://swap.test/v5')
  setCryptoAssetsStore({
    findTokenById: async id => (id === testToken.id ? testToken : undefined),
    findTokenByAddressInCurrency: async () => undefined,
    getTokensSyncHash: async () => '',
  })
  vi.stubGlobal('fetch', async (url: string | URL | Request, options?: RequestInit) => {
    const request = new Request(url, options)
    const body = request.method === 'POST' ? await request.json() : undefined
    asked.push({ url: new URL(request.url), body })
    return answers === undefined ? new Response('', { status: 400 }) : Response.json(answers)
  })
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

const DAY = 24 * 3_600_000
const bitcoin = makeTestAccount('xpub', { currency: getCryptoCurrencyById('bitcoin') })

function paySwap(payment: Partial<Operation>, entry: Partial<SwapHistoryEntry> = {}): Account {
  const account = makeTestAccount('0xfrom')
  const operation = makeTestOperation(account.id, { hash: '0xhash', ...payment })
  const swap = {
    status: 'pending',
    provider: 'changelly',
    swapId: 'id',
    operationId: operation.id,
    receiverAccountId: bitcoin.id,
    fromAmount: new BigNumber(1),
    toAmount: new BigNumber(2),
    ...entry,
  }
  return addSwapToAccount({ ...account, operations: [operation] }, account.id, swap)
}

const finished = { provider: 'changelly', swapId: 'id', status: 'finished', finalAmount: '0.5' }
test.each([
  ['the provider is done', {}, {}, finished, 'finished', 'pending', 'finished', '50000000'],
  [
    'its chain took no payment',
    { blockHeight: 5, hasFailed: true },
    {},
    finished,
    'finished',
    'refunded',
    'refunded',
    '50000000',
  ],
  [
    'nobody knows',
    { blockHeight: 5 },
    {},
    { ...finished, status: 'odd', finalAmount: '' },
    'unknown',
    'finished',
    'unknown',
    undefined,
  ],
  [
    'the provider has forgotten it',
    { blockHeight: 5 },
    { status: 'finished' },
    { ...finished, status: 'unknown', finalAmount: '' },
    'finished',
    'finished',
    'finished',
    undefined,
  ],
  [
    'the service is silent',
    { blockHeight: 5 },
    { status: 'finished', finalAmount: new BigNumber(7) },
    undefined,
    'finished',
    'finished',
    'finished',
    '7',
  ],
] as const)(
  '%s',
  async (_what, payment, entry, answer, status, sendStatus, receiveStatus, finalAmount) => {
    answers = answer && [answer]
    const accounts = [paySwap(payment, entry), bitcoin]
    const details = await resolveSwapTransactionStatus({ swapId: 'id' }, { accounts })
    expect(details).toMatchObject({ status, sendStatus, receiveStatus, operationHash: '0xhash' })
    expect(details).toHaveProperty('finalAmount', finalAmount)
    expect(asked[0]?.body).toEqual([{ provider: 'changelly', swapId: 'id' }])
    const unknown = await resolveSwapTransactionStatus({ swapId: 'other' }, { accounts })
    expect(unknown).toEqual({ swapId: 'other', providerRequired: true })
  },
)

test('the history learns what has become of its swaps, in the smallest unit', async () => {
  // When it was asked before, the provider did not know the payment yet.
  const paid = paySwap({}, { provider: 'lifi', tokenId: testToken.id, status: 'unknown' })
  const receiver = makeTestTokenAccount(paid)
  answers = [{ provider: 'lifi', swapId: 'id', status: 'finished', finalAmount: '1.5' }]
  const update = await refreshAccountSwaps(paid)
  const [operation] = paid.operations
  const ids = { transactionId: '0xhash', operationId: operation?.id }
  expect(asked[0]?.body).toEqual([{ provider: 'lifi', swapId: 'id', ...ids }])
  // Another swap came while the service was asked.
  const [entry] = paid.swapHistory
  const later = { ...(entry as SwapHistoryEntry), swapId: 'later' }
  const current = addSwapToAccount({ ...paid, subAccounts: [receiver] }, receiver.id, later)
  const updated = update?.(addSwapToAccount(current, paid.id, later))
  expect(updated?.swapHistory).toMatchObject([
    { swapId: 'id', status: 'finished', finalAmount: new BigNumber(1_500_000) },
    { swapId: 'later', status: 'unknown' },
  ])
  expect(await refreshAccountSwaps(updated as Account)).toBeUndefined()

  // The account of the token is not there before the token is.
  const details = await resolveSwapTransactionStatus({ swapId: 'id' }, { accounts: [paid] })
  expect(details).toMatchObject({ toCurrency: testToken, receiverAccountId: bitcoin.id })

  const [day] = await groupSwapHistoryByDay([paid])
  expect(day?.data).toMatchObject([{ fromAccount: { id: paid.id }, toCurrency: testToken }])
})

test('a late answer about one swap changes nothing of another', async () => {
  const first = paySwap({}, { swapId: 'first' })
  const [entry] = first.swapHistory
  const paid = addSwapToAccount(first, first.id, {
    ...(entry as SwapHistoryEntry),
    swapId: 'second',
  })
  const learnOf = (swapId: string) => {
    answers = [{ ...finished, swapId }]
    return refreshAccountSwaps(paid)
  }
  const [earlier, later] = [await learnOf('first'), await learnOf('second')]
  const updated = earlier?.(later?.(paid) as Account)
  expect(updated?.swapHistory.map(({ status }) => status)).toEqual(['finished', 'finished'])
})

test.each([
  ['20 days ago, may still be paid out or sent back', 20, 'refunded'],
  ['40 days ago, is over', 40, 'expired'],
])('an offer that ran out %s', async (_when, days, status) => {
  const date = new Date(Date.now() - days * DAY)
  const paid = paySwap({ blockHeight: 5, date }, { status: 'expired' })
  answers = [{ ...finished, status: 'refunded' }]
  const update = await refreshAccountSwaps(paid)
  expect((update?.(paid) ?? paid).swapHistory).toMatchObject([{ status }])
  expect(asked).toHaveLength(days === 20 ? 1 : 0)
})

test('a swap stays in the history when its payment is too old to be stored', async () => {
  const paid = paySwap({ blockHeight: 5 })
  const newer = Array.from({ length: 500 }, (_, index) =>
    makeTestOperation(paid.id, { hash: `0x${index}`, date: new Date(DAY) }),
  )
  const account = { ...paid, operations: [...newer, ...paid.operations] }
  const stored = await toAccountRaw(withRecentOperations(account), {})
  const restarted = await fromAccountRaw(JSON.parse(JSON.stringify(stored)), {})
  const [day] = await groupSwapHistoryByDay([restarted])
  expect(day?.data).toMatchObject([{ swapId: 'id', date: new Date(0) }])
  expect(day?.data[0]?.operation).toBeUndefined()
})

test('a swap whose id is its payment is settled by the chain', async () => {
  const paid = paySwap({ blockHeight: 9 }, { swapId: '0xhash' })
  const update = await refreshAccountSwaps(paid)
  expect(update?.(paid).swapHistory).toMatchObject([{ status: 'finished' }])
  expect(asked).toEqual([])
  // Some providers only number their swaps.
  await refreshAccountSwaps(paySwap({ blockHeight: 9 }, { swapId: '0' }))
  expect(asked).toHaveLength(1)
})

test('a token payment that failed stays in the history, as what it was', async () => {
  const account = makeTestAccount('0xfrom')
  const payer = makeTestTokenAccount(account)
  const entry = {
    status: 'pending',
    provider: 'lifi',
    swapId: '0xhash',
    operationId: encodeOperationId(payer.id, '0xhash', 'OUT'),
    receiverAccountId: bitcoin.id,
    fromAmount: new BigNumber(1),
    toAmount: new BigNumber(2),
  }
  const fees = { hash: '0xhash', type: 'FEES', blockHeight: 9, hasFailed: true } as const
  const operations = [makeTestOperation(account.id, fees)]
  const paid = addSwapToAccount({ ...account, operations, subAccounts: [payer] }, payer.id, entry)
  const [day] = await groupSwapHistoryByDay([paid])
  expect(day?.data).toMatchObject([{ fromAccount: { id: payer.id }, operation: fees }])
  const update = await refreshAccountSwaps(paid)
  expect(update?.(paid).subAccounts?.[0]?.swapHistory).toMatchObject([{ status: 'refunded' }])
})

test('a screen shows a swap at the deadline, or leads on before', () => {
  const poll = (status: 'pending' | 'finished') => ({
    type: 'POLL_SUCCEEDED' as const,
    status: { provider: 'p', swapId: 'id', status },
  })
  const deadline = { type: 'SOFT_DEADLINE_REACHED' } as const
  const run = (...events: Parameters<typeof swapStatusPollingReducer>[1][]) =>
    events.reduce(swapStatusPollingReducer, initSwapStatusPollingState())
  expect(run(poll('finished'))).toMatchObject({ phase: 'polling_hidden', shouldAutoRedirect: true })
  const shown = { phase: 'settled_visible', shouldAutoRedirect: false }
  expect(run(poll('finished'), deadline)).toMatchObject(shown)
  expect(run(poll('pending'), deadline, poll('finished'), poll('pending'))).toMatchObject(shown)
  const visible = run(deadline)
  expect(swapStatusPollingReducer(visible, deadline)).toBe(visible)
})

test('the hashes of an attempt hold for one day', () => {
  vi.useFakeTimers({ now: Date.parse('2026-03-01T23:59:59Z') })
  const intent = { provider: 'p', fromAccountAddress: 'a', fromAmount: '5' }
  const facts = '"fromAccountAddress":"a","fromAmount":"5","currentday":"2026-03-01"}'
  const hash = (text: string) => createHash('sha256').update(text).digest('hex')
  expect(createSwapIntentHashes(intent)).toEqual({
    swapIntentWithProvider: hash(`{"provider":"p",${facts}`),
    swapIntentWithoutProvider: hash(`{${facts}`),
  })
})

test('the currencies of all groups, each once', async () => {
  answers = { currencyGroups: [['a', 'b'], ['b']].map(ids => ({ supportedCurrencies: ids })) }
  expect(await fetchCurrencyFrom({ providers: ['x', 'y'] })).toEqual(['a', 'b'])
  expect(asked[0]?.url.search).toBe('?providers-whitelist=x%2Cy&additional-coins-flag=false')
  answers = undefined
  await expect(fetchCurrencyFrom({ providers: [] })).rejects.toThrow(
    'Something went wrong in fetchCurrencyFrom call',
  )
})
