import { lastValueFrom, of } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { addPendingOperation, listUncounted } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { dropSettledOperations } from '#core/bridge-builders/settled-operations.ts'
import { getSendableBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import {
  listLostPayments,
  signBesideMissing,
  syncWithPayments,
  withoutMissing,
} from './payment-end.ts'

const MINUTE = 60_000
const ADDRESS = '0x1'

/** What the services tell. */
const chain = {
  known: new Set<string>(),
  listed: [] as Operation[],
  height: 100,
  balance: 0,
  isReached: true,
  /** Nothing while it goes on. */
  stoppedAt: undefined as number | undefined,
}
let account: Account
let told: string[]

const bridge = {
  sync: () =>
    of((latest: Account) => {
      const synced = {
        ...latest,
        operations: chain.listed,
        blockHeight: chain.height,
        spendableBalance: new BigNumber(chain.balance),
      }
      const pendingOperations = dropSettledOperations(latest.pendingOperations, synced)
      return { ...synced, pendingOperations, lastSyncDate: new Date() }
    }),
  getLatestBlockTime: async () => chain.stoppedAt ?? Date.now(),
  async hasTrace(_account, { hash }) {
    if (!chain.isReached) throw new NetworkDown()
    return chain.known.has(hash)
  },
} as Partial<FamilyBridge> as FamilyBridge

beforeEach(() => {
  vi.useFakeTimers({ now: 1e12 })
  Object.assign(chain, { known: new Set(), listed: [], height: 100, balance: 0, isReached: true })
  chain.stoppedAt = undefined
  account = makeTestAccount(ADDRESS)
  told = []
})
afterEach(() => void vi.useRealTimers())

const makePayment = (hash: string, fields: Partial<Operation> = {}): Operation =>
  makeTestOperation(account.id, {
    hash,
    date: new Date(),
    senders: [ADDRESS],
    recipients: ['friend'],
    ...fields,
  })

function pay(hash: string, fields?: Partial<Operation>): Operation {
  const operation = makePayment(hash, fields)
  account = addPendingOperation(account, operation)
  return operation
}

async function wait(minutes: number, family = bridge): Promise<void> {
  vi.setSystemTime(Date.now() + minutes * MINUTE)
  await syncWithPayments(family, account, { paginationConfig: {} }).forEach(update => {
    const next = update(account)
    told.push(...listLostPayments(account, next).map(({ hash }) => hash))
    account = next
  })
}

const list = ({ pendingOperations }: AccountLike) => pendingOperations.map(({ hash }) => hash)
const numbered = (value: number) => ({ transactionSequenceNumber: new BigNumber(value) })

test('after half an hour a payment is in nobody’s way, and after three hours more it is lost', async () => {
  pay('forgotten')
  pay('known')
  chain.known.add('known')
  await wait(29)
  expect(list(withoutMissing(account))).toEqual(['known', 'forgotten'])
  await wait(1)
  expect(list(withoutMissing(account))).toEqual(['known'])
  await wait(179)
  expect([list(account), told]).toEqual([['known', 'forgotten'], []])
  await wait(1)
  expect([list(account), told]).toEqual([['known'], ['forgotten']])
})

test('what only a token account has to pay ends in the same way', async () => {
  const token = makeTestTokenAccount(account)
  const pendingOperations = [makePayment('rent', { accountId: token.id, id: 'rent' })]
  account = { ...account, subAccounts: [{ ...token, pendingOperations }] }
  const listHeld = () => withoutMissing(account).subAccounts?.flatMap(list)
  await wait(29)
  expect(listHeld()).toEqual(['rent'])
  await wait(1)
  expect(listHeld()).toEqual([])
  await wait(180)
  expect([account.subAccounts?.flatMap(list), told]).toEqual([[], ['rent']])
})

test('a missing payment that turns up counts again', async () => {
  pay('late')
  await wait(40)
  expect(list(withoutMissing(account))).toEqual([])
  chain.isReached = false
  await wait(300)
  chain.isReached = true
  chain.known.add('late')
  await wait(1)
  expect(list(withoutMissing(account))).toEqual(['late'])
  expect(told).toEqual([])
})

test.each<[string, number, Partial<Operation>]>([
  ['that could happen beside a second one', 60, {}],
  ['of which only one can happen', 30, numbered(1)],
])('a payment %s holds its coins for %i minutes', async (_which, minutes, fields) => {
  pay('forgotten', { validUntilHeight: 100, ...fields })
  await wait(minutes - 1)
  expect(list(withoutMissing(account))).toEqual(['forgotten'])
  await wait(1)
  expect(list(withoutMissing(account))).toEqual([])
  // It is not lost before its last block.
  await wait(200)
  expect(told).toEqual([])
  chain.height = 101
  await wait(1)
  expect(told).toEqual(['forgotten'])
})

test('nothing ages while the chain’s clock stands still, or nobody can tell it', async () => {
  pay('young')
  await wait(20)
  chain.stoppedAt = Date.now()
  await wait(600)
  expect(list(withoutMissing(account))).toEqual(['young'])
  chain.stoppedAt += 10 * MINUTE
  await wait(600)
  expect(list(withoutMissing(account))).toEqual([])
  await wait(600)
  chain.stoppedAt = 0
  await wait(600)
  expect([list(account), told]).toEqual([['young'], []])
})

test('what was signed while the clock was ahead does not wait for that time', async () => {
  pay('from the future', { date: new Date(Date.now() + 1e10) })
  await wait(0)
  await wait(31)
  expect(list(withoutMissing(account))).toEqual([])
})

test('what the balance tells of is made: it holds nothing more, and is not missing for three hours', async () => {
  chain.balance = 100
  await wait(1)
  const costs = (value: number) => ({ value: new BigNumber(value), fee: new BigNumber(2) })
  pay('made', costs(60))
  pay('waiting', costs(10))
  // Not all of its fee was needed.
  chain.balance = 41
  await wait(1)
  expect(getSendableBalance(account).toNumber()).toBe(31)
  expect(listUncounted(account).map(({ hash }) => hash)).toEqual(['waiting'])
  await wait(60)
  expect(list(withoutMissing(account))).toEqual(['made'])
  await wait(120)
  expect(list(withoutMissing(account))).toEqual([])
})

test('a payment that leaves the list with others is pending again, unless another one replaces it', async () => {
  const inBlock = (hash: string, fields?: Partial<Operation>) =>
    makePayment(hash, { blockHeight: 100, ...fields })
  const old = inBlock('old', { date: new Date(Date.now() - 25 * 60 * MINUTE) })
  const received = inBlock('received', { type: 'IN', senders: ['friend'] })
  const slow = makePayment('slow', { extra: { inputs: ['a-0'] } })
  chain.listed = [received, inBlock('paid'), slow, old]
  await wait(1)
  const synced = account

  chain.listed = [inBlock('fast', { extra: { inputs: ['a-0'] } })]
  await wait(1)
  expect(account.pendingOperations).toMatchObject([{ hash: 'paid', blockHeight: null }])
  chain.listed = synced.operations
  await wait(1)
  expect([list(account), told]).toEqual([[], []])

  // A chain that begins anew has none of them.
  Object.assign(chain, { listed: [], height: 1 })
  await wait(1)
  expect(list(account)).toEqual([])
})

test.each([
  ['something else, and hears that the first one was never made', 'somebody', ['first']],
  ['the same once more, and hears nothing', 'friend', []],
])('who pays with the number of a missing payment pays %s', async (_what, recipient, expected) => {
  pay('first', numbered(5))
  await wait(40)
  const second = pay('second', { ...numbered(5), recipients: [recipient] })
  expect(list(account)).toHaveLength(expected.length + 1)
  chain.listed = [{ ...second, blockHeight: 101 }]
  await wait(1)
  expect([list(account), told]).toEqual([[], expected])
})

test('who pays the same again on a chain without numbers does not hear of the first one', async () => {
  pay('forgotten')
  await wait(40)
  chain.listed = [{ ...pay('again'), blockHeight: 101 }]
  await wait(1)
  await wait(200)
  expect([list(account), told]).toEqual([[], []])
})

test.each<[string, Partial<Operation>, string?]>([
  ['with its coins', { extra: { inputs: ['b-0', 'c-0'] } }],
  ['with other coins', { extra: { inputs: ['c-0'] } }, 'PreviousTransactionPending'],
  ['for somebody else', { extra: { inputs: ['c-0'] }, recipients: ['somebody'] }],
])('a missing payment is repeated %s', async (_how, fields, expected) => {
  pay('forgotten', { extra: { inputs: ['a-0', 'b-0'] } })
  await wait(40)
  const signedOperation = { operation: makePayment('again', fields), signature: '' }
  const signing = of({ type: 'signed' as const, signedOperation })
  const refusal = await lastValueFrom(signBesideMissing(bridge, account, signing)).then(
    () => undefined,
    ({ name }) => name,
  )
  expect(refusal).toBe(expected)
})

test('where only the history can tell, a payment waits for its last block', async () => {
  const { hasTrace: _, ...silent } = bridge
  pay('forgotten', { validUntilHeight: 200 })
  await wait(600, silent)
  expect(list(withoutMissing(account))).toEqual(['forgotten'])
  chain.height = 201
  await wait(1, silent)
  await wait(1, silent)
  expect(list(withoutMissing(account))).toEqual([])
})
