import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SwapHistoryEntry } from '#core/model/swap-history.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { patchOperationWithHash } from '#core/operations/operation-id.ts'
import { sendRecorded, setPaymentBook, settleSending } from './sending.ts'

/** What the network does with a signature, which is also its hash. */
const network = {
  has: new Set<string>(),
  answers: [] as ('taken' | 'refused' | 'taken silently' | 'lost' | 'Internal error' | '<html>')[],
  isReached: true,
  /** Of the newest block that its services have read. */
  latest: 0,
}
let stored: Account
const events: string[] = []

const bridge = {
  async broadcast({ signedOperation: { operation, signature }, broadcastConfig }) {
    if (!broadcastConfig?.mevProtected)
      throw new Error('Others could read it before it is in a block')
    events.push(`send ${signature}`)
    const answer = network.answers.shift() ?? 'taken'
    if (answer.startsWith('taken')) network.has.add(signature)
    if (answer === 'refused') throw new Error('bad transaction')
    if (answer === 'Internal error') throw new Error(answer)
    if (answer === '<html>') return patchOperationWithHash(operation, answer)
    if (answer !== 'taken') throw new NetworkDown()
    return patchOperationWithHash(operation, signature)
  },
  nameSent: async ({ signedOperation: { operation, signature } }) =>
    patchOperationWithHash(operation, signature),
  async findSent({ signedOperation: { operation, signature } }) {
    if (!network.isReached) throw new NetworkDown()
    return network.has.has(signature) ? patchOperationWithHash(operation, signature) : undefined
  },
  getLatestBlockTime: async () => network.latest,
} as Partial<FamilyBridge> as FamilyBridge

beforeEach(() => {
  vi.useFakeTimers({ now: 1e12 })
  Object.assign(network, { has: new Set(), answers: [], isReached: true })
  stored = makeTestAccount('0x1')
  events.length = 0
  setPaymentBook({
    findAccount: () => stored,
    async write(_id, change) {
      stored = change(stored)
      events.push(`write ${describe(stored)}`)
    },
  })
})
afterEach(() => {
  vi.useRealTimers()
  setPaymentBook({ findAccount: () => undefined, write: async () => undefined })
})

const describe = ({ pendingOperations, swapHistory }: Account) =>
  [
    ...pendingOperations.map(({ hash, sending }) => (sending ? `${hash}?` : hash)),
    ...swapHistory.map(({ operationId }) => `swap ${operationId.split('-').at(-2)}`),
  ].join()

async function send(signature: string, sequence?: number, isSwap = false) {
  const operation = makeTestOperation(stored.id, {
    hash: '',
    date: new Date(),
    ...(sequence !== undefined && { transactionSequenceNumber: new BigNumber(sequence) }),
  })
  const alongside = (account: Account, { id: operationId }: Operation): Account => ({
    ...account,
    swapHistory: [...account.swapHistory, { operationId } as SwapHistoryEntry],
  })
  const signedOperation = { operation, signature }
  const request = { account: stored, signedOperation, broadcastConfig: { mevProtected: true } }
  const sending = sendRecorded(bridge, { ...request, ...(isSwap && { alongside }) })
  const outcome = sending.then(
    ({ hash }) => hash,
    ({ name }) => name,
  )
  await vi.advanceTimersByTimeAsync(5000)
  return outcome
}

test('a payment is written before it is sent, together with its swap', async () => {
  expect(await send('a', 0, true)).toBe('a')
  expect(events).toEqual(['write a?,swap a', 'send a', 'write a,swap a'])
  network.answers = ['refused']
  expect(await send('b', 1, true)).toBe('Error')
  expect(describe(stored)).toBe('a,swap a')
})

test('a replacement that is refused leaves the first payment in place', async () => {
  await send('slow', 0)
  network.answers = ['refused']
  await send('faster', 0)
  expect(describe(stored)).toBe('slow')
  await send('fast', 0)
  expect(describe(stored)).toBe('fast')
})

test('the network takes the first payment, and its replacement is still on its way', async () => {
  network.isReached = false
  network.answers = ['taken silently', 'lost', 'lost']
  await send('slow', 0)
  await send('faster', 0)
  network.isReached = true
  await settleSending(bridge, stored.id)
  expect(describe(stored)).toBe('faster?,slow')
})

test('without an answer a payment stays until the network has it', async () => {
  network.answers = ['taken silently']
  expect(await send('found at once', 0)).toBe('found at once')

  network.isReached = false
  network.answers = ['taken silently', 'lost']
  expect([await send('has it', 1), await send('lost', 2)]).toEqual(['MaybeSent', 'MaybeSent'])
  expect(await settleSending(bridge, stored.id)).toEqual([])
  network.isReached = true
  const sent = await settleSending(bridge, stored.id)
  expect(sent.map(({ hash }) => hash)).toEqual(['has it', 'lost'])
  expect(events.filter(event => event === 'send lost')).toHaveLength(2)
  expect(describe(stored)).toBe('lost,has it,found at once')
})

test('a refusal is no end while nobody can say whether the network has the payment', async () => {
  network.isReached = false
  network.answers = ['refused', 'taken silently']
  expect(await send('known already', 0)).toBe('MaybeSent')
  network.isReached = true
  await settleSending(bridge, stored.id)
  expect(describe(stored)).toBe('known already')
})

test('whoever pays is not kept waiting by a service that says nothing', async () => {
  network.answers = ['lost']
  const silent = { ...bridge, findSent: () => new Promise<undefined>(() => {}) }
  const operation = makeTestOperation(stored.id, { hash: 'a' })
  const request = { account: stored, signedOperation: { operation, signature: 'a' } }
  const broadcastConfig = { mevProtected: true }
  const sending = sendRecorded(silent, { ...request, broadcastConfig })
  const outcome = expect(sending).rejects.toMatchObject({ name: 'MaybeSent' })
  await vi.advanceTimersByTimeAsync(10_000)
  await outcome
})

test('what is neither a yes nor a no leaves the payment on its way', async () => {
  network.answers = ['Internal error', '<html>']
  expect([await send('a', 0), await send('b', 1)]).toEqual(['MaybeSent', 'MaybeSent'])
  expect(describe(stored)).toBe('b?,a?')
})

test('what is no longer fresh is not sent, nor what would have to come after it', async () => {
  network.isReached = false
  network.answers = ['lost', 'lost']
  await send('first', 0)
  vi.setSystemTime(Date.now() + 9 * 60_000)
  await send('second', 1)
  vi.setSystemTime(Date.now() + 2 * 60_000)
  network.isReached = true
  expect(await settleSending(bridge, stored.id)).toEqual([])
  expect([describe(stored), events.filter(event => event.startsWith('send'))]).toEqual([
    'second?,first?',
    ['send first', 'send second'],
  ])
  network.has.add('first')
  const sent = await settleSending(bridge, stored.id)
  expect(sent.map(({ hash }) => hash)).toEqual(['first', 'second'])
})

test('what another installation has paid meanwhile is not sent again, whatever the sum', async () => {
  network.isReached = false
  network.answers = ['lost', 'lost']
  await send('paid by phone', 0)
  await send('other', 0)
  network.isReached = true
  const [other, payment] = stored.pendingOperations as [Operation, Operation]
  const made = { ...payment, hash: 'made', value: new BigNumber(7), date: new Date() }
  stored = {
    ...stored,
    operations: [made],
    pendingOperations: [{ ...other, recipients: ['somebody'] }, payment],
  }
  const sent = await settleSending(bridge, stored.id)
  expect(sent.map(({ hash }) => hash)).toEqual(['other'])
})

type Minutes = { now?: number; latest?: number; made?: number; again?: number }
type State = Partial<Pick<Operation, 'isCharged' | 'missingSince' | 'extra'>>
test.each<[string, string[], Minutes & State]>([
  ['is sent again', ['lost'], {}],
  ['is not, once there was time to pay from elsewhere', [], { now: 2 }],
  ['waits while its services have read nothing newer', [], { latest: -1 }],
  [
    'is not, once it was made from elsewhere by a clock that is right',
    [],
    { latest: 0, made: -0.5 },
  ],
  ['is not, once the balance tells that it was made', [], { isCharged: true }],
  ['is not, once it was repeated here', [], { again: 1 }],
  [
    'is not, once it was repeated here with other coins',
    [],
    { again: 1, extra: { inputs: ['a'] } },
  ],
  ['is not, once it is missing', [], { missingSince: 1 }],
])('a payment that the chain could make twice %s', async (_what, expected, minutes) => {
  const { now = 1, latest = now, made, again, ...state } = minutes
  const since = Date.now()
  const after = (minutes: number) => since + minutes * 60_000
  network.answers = ['lost']
  await send('lost')
  vi.setSystemTime(after(now))
  network.latest = after(latest)
  const [payment] = stored.pendingOperations as [Operation]
  const repeat = (hash: string, minutes?: number) =>
    minutes === undefined ? [] : [{ ...payment, hash, date: new Date(after(minutes)) }]
  const operations = repeat('made', made)
  const pendingOperations = [...repeat('again', again), { ...payment, ...state }]
  stored = { ...stored, operations, pendingOperations }
  const sent = await settleSending(bridge, stored.id)
  expect(sent.map(({ hash }) => hash)).toEqual(expected)
})

test('what was signed while the clock was ahead is not sent when that time comes', async () => {
  network.isReached = false
  network.answers = ['lost']
  await send('first', 0)
  network.isReached = true
  vi.setSystemTime(Date.now() - 60 * 60_000)
  expect(await settleSending(bridge, stored.id)).toEqual([])
  vi.setSystemTime(Date.now() + 60 * 60_000)
  expect(await settleSending(bridge, stored.id)).toEqual([])
  expect(events.filter(event => event === 'send first')).toHaveLength(1)
})

test('a payment that is like the one before it is not taken for sent', async () => {
  await send('same', 0)
  network.has.clear()
  network.answers = ['refused']
  await send('same', 0)
  expect(describe(stored)).toBe('same')
  vi.setSystemTime(Date.now() + 1)
  expect(await send('same', 0)).toBe('PreviousTransactionPending')
  stored = { ...stored, operations: stored.pendingOperations, pendingOperations: [] }
  expect(await send('same', 0)).toBe('PreviousTransactionPending')
})

test('a missing payment can be sent once more, and stays missing when it is refused', async () => {
  await send('same', 0)
  network.has.clear()
  const [payment] = stored.pendingOperations as [Operation]
  stored = { ...stored, pendingOperations: [{ ...payment, missingSince: 1 }] }
  network.answers = ['refused']
  expect(await send('same', 0)).toBe('Error')
  expect(stored.pendingOperations).toMatchObject([{ missingSince: 1 }])
  expect(await send('same', 0)).toBe('same')
  expect(stored.pendingOperations).toMatchObject([{ hash: 'same' }])
  expect(stored.pendingOperations[0]?.missingSince).toBeUndefined()
})
