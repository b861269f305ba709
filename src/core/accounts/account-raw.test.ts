import fc from 'fast-check'
import { beforeEach, describe, expect, it } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { Operation } from '#core/model/operation.ts'
import type { StakingResources } from '#core/model/staking.ts'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
  testToken,
} from './account-fixtures.ts'
import { fromAccountRaw, toAccountRaw } from './account-raw.ts'
import { withRecentOperations } from './recent-operations.ts'

const DAY = 24 * 3_600_000

const tokens = new Map<string, TokenCurrency>()

beforeEach(() => {
  tokens.clear()
  setCryptoAssetsStore({
    findTokenById: async id => tokens.get(id),
    findTokenByAddressInCurrency: async () => undefined,
    getTokensSyncHash: async () => '',
  })
})

async function store(account: Account): Promise<AccountRaw> {
  return JSON.parse(JSON.stringify(await toAccountRaw(account)))
}

describe('the stored form of an account', () => {
  const amount = fc.bigInt({ min: 0n, max: 10n ** 30n }).map(value => new BigNumber(String(value)))
  const date = fc.date({ min: new Date(0), max: new Date('2100-01-01'), noInvalidDate: true })
  const operation = fc.record<Partial<Operation>>(
    {
      hash: fc.string({ minLength: 1 }),
      date,
      value: amount,
      fee: amount,
      blockHeight: fc.option(fc.nat()),
      transactionSequenceNumber: amount,
      hasFailed: fc.boolean(),
      contract: fc.string(),
    },
    { requiredKeys: ['hash', 'date', 'value', 'fee', 'blockHeight'] },
  )
  const stakingResources = fc.record<StakingResources>({
    delegations: fc.array(
      fc.record({
        validatorAddress: fc.string(),
        amount,
        pendingRewards: amount,
        status: fc.constant('bonded'),
      }),
    ),
    redelegations: fc.constant([]),
    unbondings: fc.array(
      fc.record({ validatorAddress: fc.string(), amount, completionDate: date }),
    ),
    delegatedBalance: amount,
    pendingRewardsBalance: amount,
    unbondingBalance: amount,
  })

  it('gives the same account back', async () => {
    const accounts = fc.record<Partial<Account>>(
      {
        balance: amount,
        spendableBalance: amount,
        creationDate: date,
        xpub: fc.string(),
        sequence: fc.nat(),
        stakingResources,
      },
      { requiredKeys: ['balance', 'spendableBalance', 'creationDate'] },
    )
    await fc.assert(
      fc.asyncProperty(accounts, fc.array(operation), async (fields, list) => {
        const { id } = makeTestAccount('0xab')
        const operations = list.map(one => makeTestOperation(id, one))
        const account = makeTestAccount('0xab', { ...fields, operations })
        expect(await fromAccountRaw(await store(account))).toEqual(account)
      }),
    )
  })

  it('finds the operations of tokens again under their transaction', async () => {
    const account = makeTestAccount('0xab')
    const tokenAccount = makeTestTokenAccount(account, {
      details: { state: 'frozen' },
      isGivenUp: true,
    })
    const transfer = makeTestOperation(tokenAccount.id, { hash: 'one' })
    const subAccounts = [{ ...tokenAccount, operations: [transfer], pendingOperations: [] }]
    const operations = ['one', 'two'].map(hash => makeTestOperation(account.id, { hash }))

    const restored = await fromAccountRaw(await store({ ...account, operations, subAccounts }))
    expect(restored.operations.map(one => one.subOperations)).toEqual([[transfer], undefined])
    expect(restored.subAccounts).toEqual(subAccounts)
  })

  it('keeps a token account while nobody knows its token', async () => {
    const account = makeTestAccount('0xab')
    const stored = await store({
      ...account,
      operations: [makeTestOperation(account.id)],
      subAccounts: [makeTestTokenAccount(account, { balance: new BigNumber(7) })],
    })
    // As an older version wrote it.
    delete stored.subAccounts?.[0]?.token

    const withoutToken = await fromAccountRaw(stored)
    expect(withoutToken).toMatchObject({ subAccounts: [], operations: [] })

    tokens.set(testToken.id, testToken)
    const later = await fromAccountRaw(await store(withoutToken))
    expect(later.subAccounts).toMatchObject([{ token: testToken, balance: new BigNumber(7) }])
  })

  it('never takes a history for empty that cannot be fetched', async () => {
    const stored = await store(makeTestAccount('0xab'))
    const refuse = () => {
      throw new Error('out of reach')
    }
    const account = await fromAccountRaw(
      Object.defineProperty(stored, 'operations', { get: refuse }),
    )
    expect(() => account.operations).toThrow('out of reach')
  })

  it('holds the newest 500 operations and all of the last 366 days', () => {
    const now = 1000 * DAY
    const { id } = makeTestAccount('0xab')
    const withAges = (count: number, days: number) =>
      makeTestAccount('0xab', {
        operations: Array.from({ length: count }, () =>
          makeTestOperation(id, { date: new Date(now - days * DAY) }),
        ),
      })
    expect(withRecentOperations(withAges(600, 367), now).operations).toHaveLength(500)
    expect(withRecentOperations(withAges(600, 365), now).operations).toHaveLength(600)
  })
})
