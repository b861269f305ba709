import { lastValueFrom, of } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { changeHolders } from '#core/accounts/account-parts.ts'
import { addPendingOperation, listUncounted } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { dropSettledOperations } from '#core/bridge-builders/settled-operations.ts'
import { getSendableBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { type FamilyBridge, SYNC_TYPE_PRIVATE } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { signBesideMissing, withoutMissing } from './beside-missing.ts'
import { syncWithPayments } from './payment-end.ts'
import { listLostPayments } from './unmade-payments.ts'
import { keepPayments } from './vanished-payments.ts'

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE
const ADDRESS = '0x1'

/** What the services tell. */
const chain = {
  known: new Set<string>(),
  signed: new Set<string>(),
  listed: [] as Operation[],
  height: 100,
  balance: 0,
  isReached: true,
  /** Nothing while it goes on. */
  stoppedAt: undefined as number | undefined,
  /** Milliseconds between its clock and the computer's. */
  behind: 0,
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
      const settled = changeHolders(synced, holder => ({
        ...holder,
        pendingOperations: dropSettledOperations(holder.pendingOperations, synced),
      }))
      return { ...settled, lastSyncDate: new Date() }
    }),
  getLatestBlockTime: async () => chain.stoppedAt ?? Date.now() - chain.behind,
  async hasTrace(_account, { hash }) {
    if (!chain.isReached) throw new NetworkDown()
    return chain.known.has(hash)
  },
  findSent: async ({ signedOperation: { operation, signature } }) =>
    chain.signed.has(signature) ? operation : undefined,
} as Partial<FamilyBridge> as FamilyBridge

beforeEach(() => {
  vi.useFakeTimers({ now: 1e12 })
  Object.assign(chain, { known: new Set(), listed: [], height: 100, balance: 0, isReached: true })
  Object.assign(chain, { stoppedAt: undefined, behind: 0, signed: new Set() })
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

async function wait(minutes: number, family = bridge, syncType?: number): Promise<void> {
  vi.setSystemTime(Date.now() + minutes * MINUTE)
  const config = { paginationConfig: {}, ...(syncType && { syncType }) }
  await syncWithPayments(family, account, config).forEach(update => {
    const next = update(account)
    told.push(...listLostPayments(account, next).map(({ hash }) => hash))
    account = next
  })
}

const list = ({ pendingOperations }: AccountLike) => pendingOperations.map(({ hash }) => hash)
const to = (recipient: string) => ({ recipients: [recipient] })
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
  // A search for private coins tells nothing of payments, and so it gives none up.
  await wait(1, bridge, SYNC_TYPE_PRIVATE)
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
  ['that was never answered', 10, { ...numbered(1), sending: { since: 1e12, signature: '' } }],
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

test('past its last block, a payment may stand in a list that is late', async () => {
  pay('without a number', { validUntilHeight: 99 })
  pay('numbered', { validUntilHeight: 99, ...numbered(1) })
  await wait(1)
  expect(list(withoutMissing(account))).toEqual(['without a number'])
  await wait(28)
  expect(list(withoutMissing(account))).toEqual(['without a number'])
  await wait(1)
  expect(list(withoutMissing(account))).toEqual([])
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

test('a clock that is a day behind for a moment makes no payment older', async () => {
  pay('young')
  chain.behind = -DAY
  await wait(-DAY / MINUTE)
  chain.behind = 0
  await wait(DAY / MINUTE + 1)
  expect(list(withoutMissing(account))).toEqual(['young'])
})

test('with a clock that is a day ahead, a payment that never came holds its coins for two hours', async () => {
  chain.behind = DAY
  pay('forgotten')
  for (let hour = 0; hour < 2; hour++) {
    expect(list(withoutMissing(account))).toEqual(['forgotten'])
    await wait(61)
  }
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
  // Its record cannot be read. But it was made, and its user is not told otherwise.
  await wait(200)
  expect(told).toEqual(['waiting'])
})

test('a token that pays the fee, too, may have paid less than the most', () => {
  const accountId = makeTestTokenAccount(account).id
  const costs = (value: number) => ({
    accountId,
    value: new BigNumber(value),
    fee: new BigNumber(2),
  })
  const pendingOperations = [
    makePayment('a', costs(60)),
    makePayment('a', { ...costs(2), type: 'FEES' }),
  ]
  const holding = (balance: number): Account => {
    const fields = { pendingOperations, spendableBalance: new BigNumber(balance) }
    return { ...account, subAccounts: [makeTestTokenAccount(account, fields)] }
  }
  const { subAccounts } = keepPayments(holding(100), holding(39))
  expect(subAccounts?.flatMap(listUncounted)).toEqual([])
})

test.each([
  ['with its number', numbered(5), 0],
  ['on a chain without numbers', {}, 220],
])(
  'who misses a payment hears of it, though somebody else got the same sum %s',
  async (_how, place, minutes) => {
    chain.balance = 100
    await wait(1)
    const payment = pay('displaced', { ...place, value: new BigNumber(60) })
    // The balance comes first.
    chain.balance = 40
    await wait(1)
    expect(account.pendingOperations).toMatchObject([{ isCharged: true }])
    chain.listed = [{ ...payment, hash: 'made', blockHeight: 100, ...to('somebody') }]
    await wait(1)
    for (let gone = 0; gone < minutes; gone += 20) await wait(20)
    expect([list(account), told]).toEqual([[], ['displaced']])
  },
)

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

const sum = (value: number, fee: number) => ({
  value: new BigNumber(value + fee),
  fee: new BigNumber(fee),
})

test.each<[string, Partial<Operation>, string[]]>([
  ['somebody else, and hears that the first one was never made', to('somebody'), ['first']],
  ['another sum, and hears it, too', sum(20, 1), ['first']],
  ['with another memo, and hears it, too', { extra: { memo: 'another' } }, ['first']],
  ['the same once more, and hears nothing', sum(100, 2), []],
])('who pays with the number of a missing payment pays %s', async (_what, fields, expected) => {
  pay('first', { ...numbered(5), ...sum(100, 1), extra: { memo: 'first' } })
  await wait(40)
  const second = pay('second', { ...numbered(5), ...sum(100, 1), ...fields })
  expect(list(account)).toHaveLength(expected.length + 1)
  chain.listed = [{ ...second, blockHeight: 101 }]
  await wait(1)
  expect([list(account), told]).toEqual([[], expected])
})

test.each<[string, Partial<Operation>, string[]]>([
  ['to somebody else, and its user hears it', to('somebody'), ['displaced']],
  ['of the same, and its user hears nothing', {}, []],
  ['to the sender, and its user hears nothing', to(ADDRESS), []],
  [
    'that stakes for the sender, and its user hears it',
    { type: 'DELEGATE', ...to(ADDRESS) },
    ['displaced'],
  ],
  ['that only costs its fee, and its user hears nothing', { type: 'FEES', recipients: [] }, []],
])('a waiting payment is displaced by one %s', async (_which, fields, expected) => {
  const inputs = { extra: { inputs: ['a-0'] } }
  pay('displaced', inputs)
  const other = makePayment('other', { ...inputs, ...fields })
  chain.listed = [other]
  await wait(1)
  expect([list(account), told]).toEqual([['displaced'], []])
  chain.listed = [{ ...other, blockHeight: 101 }]
  await wait(1)
  expect([list(account), told]).toEqual([[], expected])
})

test.each(['slow', 'replacement'])('of two that wait, the chain makes the %s', async made => {
  const inputs = { extra: { inputs: ['a-0'] } }
  pay('slow', inputs)
  const transactionRaw = { family: 'bitcoin', amount: '1', recipient: '', replaceTxId: 'slow' }
  const sending = { since: Date.now(), signature: '' }
  pay('replacement', { ...inputs, ...to('change'), transactionRaw, sending })
  expect(list(account)).toHaveLength(2)
  const record = made === 'slow' ? inputs : { ...inputs, ...to('change') }
  chain.listed = [makePayment(made, { ...record, blockHeight: 101 })]
  await wait(1)
  expect([list(account), told]).toEqual([[], []])
})

test('a token payment is compared with the token’s record: the coin’s names the contract', async () => {
  const token = makeTestTokenAccount(account)
  account = { ...account, subAccounts: [token] }
  const payToken = (hash: string, recipient: string, contract = recipient): Partial<Operation> => {
    const transfer = { accountId: token.id, ...to(recipient), ...numbered(5) }
    const subOperations = [makePayment(hash, transfer)]
    return { ...numbered(5), type: 'FEES', subOperations, ...to(contract) }
  }
  pay('first', payToken('first', 'friend'))
  chain.listed = [
    { ...makePayment('second', payToken('second', 'friend', 'contract')), blockHeight: 1 },
  ]
  await wait(1)
  expect([list(account), told]).toEqual([[], []])
})

test('who pays the same again on a chain without numbers does not hear of the first one', async () => {
  pay('forgotten')
  await wait(40)
  chain.listed = [{ ...pay('again'), blockHeight: 101 }]
  await wait(1)
  await wait(200)
  expect([list(account), told]).toEqual([[], []])
})

test.each([
  ['without an answer, and hears nothing', { sending: { since: 1e12, signature: '' } }, []],
  ['that the network had taken, and hears that only one was made', {}, ['first']],
])('who pays the same from elsewhere after a payment %s', async (_which, fields, expected) => {
  const payment = pay('first', fields)
  await wait(1)
  chain.listed = [{ ...payment, hash: 'second', date: new Date(), blockHeight: 101 }]
  await wait(40)
  await wait(200)
  expect([list(account), told]).toEqual([[], expected])
})

/** Why it cannot be signed now. */
async function findRefusal(operation: Operation): Promise<string | undefined> {
  const signing = of({ type: 'signed' as const, signedOperation: { operation, signature: '' } })
  return lastValueFrom(signBesideMissing(bridge, account, signing)).then(
    () => undefined,
    ({ name }) => name,
  )
}

test.each<[string, Partial<Operation>, string?]>([
  ['with its coins', { extra: { inputs: ['b-0', 'c-0'] } }],
  ['with other coins', { extra: { inputs: ['c-0'] } }, 'PreviousTransactionPending'],
  ['for somebody else', { extra: { inputs: ['c-0'] }, recipients: ['somebody'] }],
  ['with a number that comes after its own', numbered(6)],
])('a missing payment is repeated %s', async (_how, fields, expected) => {
  pay('forgotten', fields.extra ? { extra: { inputs: ['a-0', 'b-0'] } } : numbered(5))
  await wait(40)
  expect(await findRefusal(makePayment('again', fields))).toBe(expected)
})

test.each<[string, number, boolean, string?]>([
  ['the same fee', 1, true, 'PreviousTransactionPending'],
  ['the same fee, and is known only by its signature', 1, false, 'PreviousTransactionPending'],
  ['a higher fee, which speeds it up', 2, true],
])('a payment without an answer, which has arrived, is repeated with %s', async (...row) => {
  const [, fee, hasName, expected] = row
  const coins = { extra: { inputs: ['a-0'] } }
  pay('arrived', { ...sum(100, 1), ...coins, sending: { since: Date.now(), signature: 'signed' } })
  if (hasName) chain.known.add('arrived')
  else chain.signed.add('signed')
  expect(await findRefusal(makePayment('again', { ...sum(100, fee), ...coins }))).toBe(expected)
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
