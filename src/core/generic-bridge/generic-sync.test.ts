import * as fc from 'fast-check'
import { firstValueFrom } from 'rxjs'
import { beforeAll, expect, test, vi } from 'vitest'
import { makeTestAccount, testToken } from '#core/accounts/account-fixtures.ts'
import { listAcceptedTokens } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createAccountSync } from '#core/bridge-builders/account-sync.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { ChainOperation, GenericBridgeHooks } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import { readRecords } from '#core/network/read-records.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'
import type { ChainModules } from './chain-module.ts'
import { createCoinApiContext } from './coin-api-context.ts'
import { createGenericAccountShape } from './generic-sync.ts'
import { MemoryChain, type MemoryTransaction, OWNER, TOKEN } from './testing/memory-chain.ts'

const tokenList = {
  findTokenById: async () => testToken,
  findTokenByAddressInCurrency: async () => testToken,
  getTokensSyncHash: async () => 'tokens',
}
beforeAll(() => setCryptoAssetsStore(tokenList))

const movement = fc.record({
  type: fc.constantFrom('IN' as const, 'OUT' as const),
  amount: fc.integer({ min: 1, max: 1000 }),
})
const transaction: fc.Arbitrary<MemoryTransaction> = fc.record({
  coin: fc.option(movement, { nil: undefined }),
  token: fc.option(movement, { nil: undefined }),
  internal: fc.option(fc.integer({ min: 1, max: 9 }), { nil: undefined }),
  fee: fc.integer({ min: 0, max: 5 }),
  failed: fc.boolean(),
})
const round = fc.record({
  lostHeight: fc.integer({ min: 0, max: 95 }),
  blocks: fc.array(fc.array(transaction, { maxLength: 4 }), { maxLength: 4 }),
  pageSize: fc.integer({ min: 1, max: 7 }),
  pagesLeft: fc.oneof(fc.integer({ min: 0, max: 4 }), fc.constant(Number.POSITIVE_INFINITY)),
})

test('syncs of any page size, broken off anywhere, end in the account that one sync gives', async () => {
  await fc.assert(
    fc.asyncProperty(fc.array(round, { minLength: 1, maxLength: 6 }), async rounds => {
      const chain = new MemoryChain()
      // More than all rounds can spend, and so deep that none takes it back.
      const savings = { type: 'IN' as const, amount: 1e6 }
      chain.mine([{ coin: savings, token: savings, fee: 0, failed: false }])
      for (let blocks = 0; blocks < 20; blocks++) chain.mine([])
      let account = makeTestAccount(OWNER)
      for (const { lostHeight, blocks, pageSize, pagesLeft } of rounds) {
        chain.rollBack(Math.max(chain.height - lostHeight, account.blockHeight - 95))
        for (const block of blocks) chain.mine(block)
        Object.assign(chain, { pageSize, pagesLeft })
        account = await syncOnce(chain, account).catch(() => account)
      }
      chain.pagesLeft = Number.POSITIVE_INFINITY
      // A chain that is shorter than the account knows it is one that lags.
      while (chain.height <= account.blockHeight) chain.mine([])
      account = await syncOnce(chain, account)
      chain.pageSize = 1000
      const fresh = await syncOnce(chain, makeTestAccount(OWNER))
      expect(summarize(account)).toEqual(summarize(fresh))

      expect(sumOf(account.operations)).toBe(chain.balance({ type: 'native' }))
      const [tokenAccount] = account.subAccounts ?? []
      expect(sumOf(tokenAccount?.operations ?? [])).toBe(chain.balance(TOKEN))
    }),
    { numRuns: 300 },
  )
})

test.each([
  ['ten blocks behind', 1035, true],
  ['a hundred blocks behind', 945, true],
  ['that has begun anew', 3, false],
])('a node %s: does the confirmed payment stay?', async (_where, height, stays) => {
  const chain = new MemoryChain()
  chain.mine([{ coin: { type: 'IN', amount: 5 }, fee: 0, failed: false }])
  const synced = await syncOnce(chain, makeTestAccount(OWNER))
  const before = { ...synced, lastSyncDate: new Date(0) }
  chain.rollBack(height)
  const after = await syncOnce(chain, before)
  expect([after.balance.toNumber(), after.operations.length]).toEqual(stays ? [5, 1] : [0, 0])
  // It is no news.
  expect(after.lastSyncDate.getTime() === 0).toBe(stays)
})

test('without the list of tokens, coins and known tokens go on, and new ones come later', async () => {
  const chain = new MemoryChain()
  const pay = (amount: number) => {
    const movement = { type: 'IN' as const, amount }
    chain.mine([{ coin: movement, token: movement, fee: 0, failed: false }])
  }
  const balances = ({ balance, subAccounts = [] }: Account) =>
    [balance, ...subAccounts.map(account => account.balance)].map(Number)
  pay(5)
  for (let blocks = 0; blocks < 200; blocks++) chain.mine([])
  const synced = await syncOnce(chain, makeTestAccount(OWNER))

  const isDown = async () => {
    throw new Error('The service is down')
  }
  setCryptoAssetsStore({ ...tokenList, getTokensSyncHash: isDown })
  pay(3)
  const known = await syncOnce(chain, synced, isDown)
  expect(balances(known)).toEqual([8, 8])
  setCryptoAssetsStore(tokenList)
  const unknown = await syncOnce(chain, makeTestAccount(OWNER), isDown)
  expect(balances(unknown)).toEqual([8])

  for (const account of [known, unknown]) {
    const { subAccounts } = await syncOnce(chain, account)
    expect(subAccounts).toMatchObject([{ operationsCount: 2 }])
  }
})

test('a token that the list drops stays, and one that was given up can be accepted anew', async () => {
  const chain = new MemoryChain()
  const movement = { type: 'IN', amount: 5 } as const
  chain.mine([{ coin: movement, token: movement, fee: 0, failed: false }])
  const { getBalance } = chain.api
  let account = await syncOnce(chain, makeTestAccount(OWNER))
  const read = async () => {
    account = await syncOnce(chain, account, async () => undefined, { syncVersion: 'new list' })
    const [token] = account.subAccounts ?? []
    return [Number(token?.balance), token?.operationsCount, listAcceptedTokens(account).length]
  }
  const listOperations = vi.spyOn(chain.api, 'listOperations')
  expect(await read()).toEqual([5, 1, 1])
  // Some chains list payments of those only that the list or the account knows.
  expect(listOperations.mock.lastCall?.[2].knownAssets).toEqual([TOKEN])
  chain.api.getBalance = () => [{ value: 5n, asset: { type: 'native' } }]
  expect(await read()).toEqual([0, 1, 0])
  chain.api.getBalance = getBalance
  expect(await read()).toEqual([5, 1, 1])
})

test('a known token whose balance nobody tells keeps it', async () => {
  const chain = new MemoryChain()
  const movement = { type: 'IN', amount: 5 } as const
  chain.mine([{ coin: movement, token: movement, fee: 0, failed: false }])
  const synced = await syncOnce(chain, makeTestAccount(OWNER))
  chain.api.getBalance = () => [{ value: 0n, asset: TOKEN, isUntold: true }]
  const { subAccounts = [] } = await syncOnce(chain, synced)
  expect(subAccounts.map(({ balance }) => Number(balance))).toEqual([5])
})

test('what a service lists hours late is found, and what it lists no longer stays', async () => {
  const chain = new MemoryChain()
  const { listOperations } = chain.api
  const pay = (amount: number) =>
    chain.mine([{ coin: { type: 'IN', amount }, internal: 1, fee: 0, failed: false }])
  const asked: number[] = []
  const listOnly = (isListed: (value: bigint) => boolean) => {
    chain.api.listOperations = async (context, address, options) => {
      asked.push(options.minHeight)
      const { items } = await listOperations(context, address, options)
      return { items: items.filter(({ value }) => isListed(value)) }
    }
  }
  const amounts = ({ operations }: Account) => operations.map(({ value }) => value.toNumber())
  const sync = (account: Account, syncVersion = '1') => {
    vi.setSystemTime(chain.time)
    return syncOnce(chain, account, undefined, { syncVersion })
  }

  pay(5)
  pay(3)
  for (let blocks = 0; blocks < 5; blocks++) chain.mine([])
  listOnly(value => value !== 5n)
  const early = await sync(makeTestAccount(OWNER))
  expect(early.operations.map(({ type }) => type)).toEqual(['IN', 'NONE'])
  listOnly(() => true)
  const later = await sync(early)
  expect(amounts(later)).toEqual([3, 5])

  // A day later nothing old is read again.
  for (let blocks = 0; blocks < 32; blocks++) chain.mine([])
  const settled = await sync(await sync(later))
  expect(asked.at(-1)).toBe(later.operations[0]?.blockHeight)

  pay(4)
  listOnly(value => value === 4n)
  // A height of 0 asks for the whole past of an account that is there already.
  for (const blockHeight of [settled.blockHeight, 0]) {
    const anew = await sync({ ...settled, blockHeight }, '2')
    expect(asked.at(-1)).toBe(0)
    expect([amounts(anew), anew.operationsCount]).toEqual([[4, 3, 5], 3])
  }
  vi.useRealTimers()
})

test('an odd record is asked for again the next day, until it can be read', async () => {
  const chain = new MemoryChain()
  const { listOperations } = chain.api
  const pay = (amount: number) =>
    chain.mine([{ coin: { type: 'IN', amount }, fee: 0, failed: false }])
  let isOdd = true
  const asked: number[] = []
  chain.api.listOperations = async (context, address, options) => {
    asked.push(options.minHeight)
    const { items } = await listOperations(context, address, options)
    const read = (item: ChainOperation) => {
      if (isOdd && item.value === 5n) throw new Error('odd')
      return [item]
    }
    return { items: await readRecords('evm', items, read) }
  }
  const HOUR = 3_600_000
  pay(5)
  pay(3)
  for (let blocks = 0; blocks < 40; blocks++) chain.mine([])
  let account = makeTestAccount(OWNER)
  const known: unknown[] = []
  const start = Date.UTC(2025, 0, 1)
  for (const hours of [1, 2, 25, 26, 49, 50, 73]) {
    if (hours === 49) isOdd = false
    vi.setSystemTime(start + hours * HOUR)
    account = await syncOnce(chain, account)
    known.push([asked.at(-1) === 0, account.operationsCount])
  }
  vi.useRealTimers()
  expect(known).toEqual([
    [true, 1],
    [false, 1],
    [true, 1],
    [false, 1],
    [true, 2],
    [false, 2],
    [false, 2],
  ])
})

test('a payment whose block comes while the account is read has moved its coins', async () => {
  const chain = new MemoryChain()
  const { listOperations } = chain.api
  chain.api.listOperations = async (...request) => {
    // The balance has been told by then.
    await new Promise(resolve => setTimeout(resolve))
    chain.mine([{ coin: { type: 'IN', amount: 5 }, fee: 0, failed: false }])
    return listOperations(...request)
  }
  const { balance, operations } = await syncOnce(chain, makeTestAccount(OWNER))
  expect([Number(balance), operations.length]).toEqual([5, 1])
})

test('a transaction that was not told whole is read again by the next sync', async () => {
  const chain = new MemoryChain()
  const { listOperations } = chain.api
  const asked: number[] = []
  chain.api.listOperations = async (context, address, options) => {
    const { items } = await listOperations(context, address, options)
    const isUnfinished = asked.push(options.minHeight) === 1
    return { items: items.map(item => ({ ...item, isUnfinished })) }
  }
  chain.mine([{ coin: { type: 'IN', amount: 5 }, fee: 0, failed: false }])
  for (let blocks = 0; blocks < 40; blocks++) chain.mine([])
  let account = makeTestAccount(OWNER)
  for (let syncs = 0; syncs < 3; syncs++) account = await syncOnce(chain, account)
  expect(asked.map(height => height > 0)).toEqual([false, false, true])
})

test('what a list lacks for a moment comes back, however old it is', async () => {
  const chain = new MemoryChain()
  const { listOperations } = chain.api
  for (const amount of [5, 3]) chain.mine([{ coin: { type: 'IN', amount }, fee: 0, failed: false }])
  let account = await syncOnce(chain, makeTestAccount(OWNER))
  for (let blocks = 0; blocks < 40; blocks++) chain.mine([])
  chain.api.listOperations = async (...question) => {
    const { items } = await listOperations(...question)
    return { items: items.filter(({ value }) => value !== 5n) }
  }
  account = await syncOnce(chain, account)
  expect(account.operations).toHaveLength(1)
  chain.api.listOperations = listOperations
  expect((await syncOnce(chain, account)).operations).toHaveLength(2)
})

test('a payment that the chain takes back does not stay when all is read anew', async () => {
  const chain = new MemoryChain()
  chain.mine([{ coin: { type: 'IN', amount: 5 }, fee: 0, failed: false }])
  const account = await syncOnce(chain, makeTestAccount(OWNER))
  chain.rollBack(chain.height - 1)
  for (let blocks = 0; blocks < 5; blocks++) chain.mine([])
  const anew = await syncOnce(chain, account, undefined, { syncVersion: '2' })
  expect([Number(anew.balance), anew.operations]).toEqual([0, []])
})

test('a new version tells known operations in its own way', async () => {
  const chain = new MemoryChain()
  const { listOperations } = chain.api
  const read = async (account: Account, syncVersion: string) => {
    chain.api.listOperations = async (...question) => {
      const { items } = await listOperations(...question)
      return { items: items.map(item => ({ ...item, details: { syncVersion } })) }
    }
    const synced = await syncOnce(chain, account, undefined, { syncVersion })
    const holders = [synced, ...(synced.subAccounts ?? [])]
    const told = holders.flatMap(({ operations }) => operations.map(({ extra }) => extra))
    return { synced, told }
  }
  const payment = { type: 'IN' as const, amount: 5 }
  chain.mine([{ coin: payment, token: payment, fee: 0, failed: false }])
  const { synced } = await read(makeTestAccount(OWNER), '1')
  const { told } = await read(synced, '2')
  expect(told).toMatchObject([{ syncVersion: '2' }, { syncVersion: '2' }])
})

test('what later transactions ask for is kept with stakes and token accounts', async () => {
  const chain = new MemoryChain()
  const named = { validatorId: '5', validatorName: 'Ann', withdrawId: '3' }
  const stake = { uid: '1', address: OWNER, asset: TOKEN, amount: 7n, actions: [] }
  const details = { ...named, shares: '9' }
  const stakes = ['active', 'deactivating'].map(state => ({ ...stake, state, details }))
  const state = { state: 'frozen' }
  chain.api.getStakes = () => ({ items: stakes })
  chain.api.getBalance = () => [
    { value: 1n, asset: { type: 'native' } },
    { value: 2n, asset: TOKEN, details: state },
  ]
  const { stakingResources, subAccounts } = await syncOnce(chain, makeTestAccount(OWNER))
  const kept = { ...named, shares: new BigNumber(9) }
  expect(stakingResources).toMatchObject({ delegations: [kept], unbondings: [kept] })
  expect(subAccounts).toMatchObject([{ details: state }])
})

async function syncOnce(
  chain: MemoryChain,
  account: Account,
  getTokenFromAsset: GenericBridgeHooks['getTokenFromAsset'] = async () => testToken,
  hooks: GenericBridgeHooks = {},
): Promise<Account> {
  const modules: ChainModules = currency => ({
    currency,
    family: 'evm',
    api: chain.api,
    context: createCoinApiContext(currency.id),
    hooks: {
      ...hooks,
      getTokenFromAsset,
      getAssetFromToken: () => TOKEN,
      stakingSupported: true,
    },
  })
  const getAccountShape = createGenericAccountShape(modules)
  const sync = createAccountSync({ getAccountShape, shouldMergeOps: false })
  const update = await firstValueFrom(sync(account, { paginationConfig: {} }))
  return update(account)
}

function sumOf(operations: Operation[]): bigint {
  const parts = operations.flatMap(operation => [
    operation,
    ...(operation.internalOperations ?? []),
  ])
  return parts.reduce((sum, part) => sum + BigInt(getSignedAmount(part).toFixed()), 0n)
}

/** What must not depend on the road; operations of one moment may stand in any order. */
function summarize(account: AccountLike): unknown {
  const { id, balance, operationsCount, operations, creationDate } = account
  const known = operations.map(operation => [operation.id, describe(operation)]).sort()
  return {
    id,
    balance: balance.toFixed(),
    operationsCount,
    operations: known,
    createdAt: operations.length > 0 && creationDate,
    subAccounts: account.type === 'Account' && (account.subAccounts ?? []).map(summarize),
  }
}

function describe({ value, fee, type, blockHash, subOperations, internalOperations }: Operation) {
  const parts = [...(subOperations ?? []), ...(internalOperations ?? [])].map(({ id }) => id).sort()
  return JSON.stringify({ value, fee, type, blockHash, parts })
}
