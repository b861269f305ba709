import { lastValueFrom, toArray } from 'rxjs'
import { afterEach, expect, it, vi } from 'vitest'
import { testToken } from '#core/accounts/account-fixtures.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { AccountLike } from '#core/model/account.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'
import { generateMockAccount, generateMockTokenAccount } from './mock-accounts.ts'
import {
  isInvalidRecipient,
  mockBroadcast,
  mockScanAccounts,
  mockSignOperation,
  mockSync,
  mockValidateAddress,
} from './mock-bridge.ts'

afterEach(() => void vi.useRealTimers())

const currency = getCryptoCurrencyById('ethereum')

const sumUp = ({ operations }: AccountLike) =>
  operations.reduce((sum, operation) => sum.plus(getSignedAmount(operation)), new BigNumber(0))

it('makes accounts whose history adds up, the same for the same seed', async () => {
  const account = await generateMockAccount('seed', { currency, operationsSize: 30 })
  const token = generateMockTokenAccount(0, account, testToken)
  for (const holder of [account, token]) expect(holder.balance).toEqual(sumUp(holder))
  expect(account.operations).toHaveLength(30)

  const ids = await Promise.all(
    ['seed', 'other'].map(async seed => (await generateMockAccount(seed, { currency })).id),
  )
  expect(ids.map(id => id === account.id)).toEqual([true, false])
})

it('goes the whole road of a payment without a device or a network', async () => {
  vi.useFakeTimers()
  const scan = lastValueFrom(
    mockScanAccounts({ currency, deviceId: '', syncConfig: { paginationConfig: {} } }).pipe(
      toArray(),
    ),
  )
  await vi.advanceTimersByTimeAsync(5000)
  const accounts = (await scan).map(event => event.account)
  expect(new Set(accounts.map(({ id }) => id)).size).toBe(4)
  expect(accounts.map(({ used }) => used)).toEqual([true, true, true, false])

  const [account] = accounts
  if (!account) throw new Error('no account')
  const transaction = { family: 'evm', amount: new BigNumber(1), recipient: '0x1234' }
  const signing = lastValueFrom(mockSignOperation({ account, transaction, deviceId: '' }))
  await vi.advanceTimersByTimeAsync(5000)
  const signed = await signing
  if (signed.type !== 'signed') throw new Error('not signed')
  const operation = await mockBroadcast({ account, signedOperation: signed.signedOperation })

  const syncing = lastValueFrom(mockSync(account, { paginationConfig: {} }))
  await vi.advanceTimersByTimeAsync(5000)
  const synced = (await syncing)(addPendingOperation(account, operation))
  expect(synced.pendingOperations).toEqual([])
  expect(synced.operations[0]).toMatchObject({ hash: operation.hash, recipients: ['0x1234'] })
  expect(synced.operations[0]?.blockHeight).toBe(synced.blockHeight)
})

it('takes any recipient that does not say otherwise', async () => {
  const texts = ['0x1234', 'abc', 'an invalid one']
  expect(texts.map(isInvalidRecipient)).toEqual([false, true, true])
  await expect(mockValidateAddress('criticalcrash', { currencyId: '' })).rejects.toThrow(
    'isInvalidRecipient_mock_criticalcrash',
  )
})
