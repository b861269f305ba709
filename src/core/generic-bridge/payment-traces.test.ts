import { afterEach, expect, test, vi } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Operation } from '#core/model/operation.ts'
import type { ChainModule } from './chain-module.ts'
import { hasTrace } from './payment-traces.ts'

afterEach(() => void vi.useRealTimers())

const MINUTE = 60_000
const { id } = makeTestAccount('0x1')
const number = (value: number) => ({ transactionSequenceNumber: new BigNumber(value) })
const at = (minutes: number) => ({ date: new Date(minutes * MINUTE) })

type Case = {
  next: bigint
  known?: string
  /** In minutes. */
  now?: number
  /** After it, nobody can make the payment any more. */
  validUntilHeight?: number
  /** In minutes. */
  missingFrom?: number
  /** What the chain says, where it can. */
  isDisplaced?: boolean
} & Partial<Record<'history' | 'pending', Partial<Operation>[]>>

/** The payment has the number 5, and is of minute 0. */
test.each<[string, Case, boolean]>([
  ['the chain knows its name', { next: 5n, known: 'paid' }, true],
  ['its number is free', { next: 5n, history: [number(4)] }, false],
  ['its number is taken, and the history does not tell by whom', { next: 6n }, true],
  ['the history tells who has taken it', { next: 6n, history: [number(5)] }, false],
  ['somebody has sent it something', { next: 6n, history: [{ type: 'IN', ...at(40) }] }, true],
  ['one from before was confirmed after it', { next: 6n, history: [at(5)] }, true],
  ['another one was made since it should be there', { next: 6n, history: [at(40)] }, false],
  [
    'another one was made at the same time, by a clock that is right',
    { next: 6n, history: [at(-50)], validUntilHeight: 1 },
    true,
  ],
  [
    'the same, and no list is as late any more',
    { next: 6n, history: [at(-50)], validUntilHeight: 1, now: 211 },
    false,
  ],
  ['the same, and it may still wait', { next: 6n, history: [at(0)], now: 211 }, true],
  [
    'the same, and another transaction has its number for good',
    { next: 6n, history: [at(0)], now: 211, isDisplaced: true },
    false,
  ],
  [
    'the same, and lists may still be late',
    { next: 6n, history: [at(0)], now: 209, isDisplaced: true },
    true,
  ],
  [
    'it is missing since another one was made',
    { next: 6n, history: [at(40)], missingFrom: 45, now: 46 },
    false,
  ],
  ['another one with its number waits for a block', { next: 6n, pending: [number(5)] }, false],
  ['the next one waits for a block', { next: 7n, pending: [number(6)] }, true],
])('%s', async (_case, { next, known, now = 45, missingFrom, isDisplaced, ...rest }, expected) => {
  const { history = [], pending = [], ...fields } = rest
  vi.useFakeTimers({ toFake: ['Date'], now: now * MINUTE })
  const api = { hasTransaction: async (_: unknown, hash: string) => hash === known }
  const judge = isDisplaced !== undefined && { isDisplaced: async () => isDisplaced }
  const chain = { ...api, ...judge, getNextSequence: async () => next }
  const module = { api: chain, hooks: {} } as unknown as ChainModule
  const list = (all: Partial<Operation>[]) =>
    all.map(fields => makeTestOperation(id, { hash: 'other', ...fields }))
  const payment = makeTestOperation(id, {
    ...{ hash: 'paid', ...number(5), ...at(0), ...fields },
    ...(missingFrom && { missingSince: missingFrom * MINUTE }),
  })
  const account = makeTestAccount('0x1', {
    operations: list(history),
    pendingOperations: [...list(pending), payment],
  })
  expect(await hasTrace(module, account, payment)).toBe(expected)
})
