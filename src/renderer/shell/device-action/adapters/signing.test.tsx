// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import { of, Subject } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { SignedOperation, SignOperationEvent } from '#core/model/sign-events.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import {
  observeTransactions,
  type TransactionEvent,
} from '#core/observability/transaction-events.ts'
import type { SelectedDevice } from '#device/connect-app/selected-device.ts'
import { useTransactionAction } from './use-transaction-action.ts'

vi.mock(import('./choose-executor.ts'), () => ({
  chooseConnectAppExec: () => () =>
    of({ type: 'opened' as const, app: { name: 'Ethereum', version: '1.0.0' } }),
}))

const signatures: Subject<SignOperationEvent>[] = []
const accountBridge = {
  signOperation() {
    const signature = new Subject<SignOperationEvent>()
    signatures.push(signature)
    return signature
  },
}
const loadSetup = vi.fn(async () => ({ accountBridge, currencyBridge: {} }))
const family: Partial<CoinModuleDescriptor> = {
  family: 'evm',
  currencyIds: ['ethereum'],
  loadSetup: loadSetup as unknown as CoinModuleDescriptor['loadSetup'],
}
registerCoinModules([family as CoinModuleDescriptor])

const reports: TransactionEvent[] = []
observeTransactions(report => reports.push(report))

beforeEach(() => {
  vi.useFakeTimers()
  signatures.length = 0
  reports.length = 0
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const device: SelectedDevice = { deviceId: 'usb-1', modelId: 'pelloB', wired: true }
const account = makeTestAccount('0x1')
const status = {} as TransactionStatus

async function sign() {
  const initialProps = { device: device as SelectedDevice | null, recipient: '0x2' }
  const transactions = ['0x2', '0x3'].map(recipient => ({
    family: 'evm',
    amount: new BigNumber(1),
    recipient,
  }))
  const hook = renderHook(
    ({ device, recipient }: typeof initialProps) => {
      const action = useTransactionAction()
      const transaction = transactions.find(one => one.recipient === recipient)
      if (!transaction) throw new Error('no such transaction')
      const state = action.useHook(device, { account, transaction, status })
      return { state, result: action.mapResult(state) }
    },
    { initialProps },
  )
  const settle = (milliseconds = 10) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
  await settle()
  return {
    ...hook,
    settle,
    result: () => hook.result.current.result,
    send: (event: SignOperationEvent, index = -1) =>
      act(async () => signatures.at(index)?.next(event)),
  }
}

const signed = (hash: string): SignOperationEvent => ({
  type: 'signed',
  signedOperation: { signature: hash } as SignedOperation,
})

test('a signature ends with an error when the bridge of the account does not load', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  loadSetup.mockRejectedValueOnce(new Error('offline'))
  const { result } = await sign()
  expect(result()).toEqual({ transactionSignError: new Error('offline') })
})

test('nothing of an earlier transaction reaches the next one', async () => {
  const { rerender, result, send, settle } = await sign()
  await send(signed('first'))
  expect(result()).toMatchObject({ signedOperation: { signature: 'first' } })

  rerender({ device, recipient: '0x3' })
  expect(result()).toBeNull()
  await settle()
  await send(signed('late'), 0)
  expect(signatures.map(({ observed }) => observed)).toEqual([false, true])
  expect(result()).toBeNull()
  await send(signed('second'))
  expect(result()).toMatchObject({ signedOperation: { signature: 'second' } })
  expect(reports).toEqual([])
})

test.each([
  ['before the device shows the transaction', false, true],
  ['while the device shows it', true, false],
])('leaving %s is reported once', async (_, isShown, operationalOnly) => {
  const { send, unmount } = await sign()
  if (isShown) await send({ type: 'device-signature-requested' })
  unmount()
  expect(reports).toMatchObject([{ status: 'abandoned', operationalOnly }])
  expect(signatures.at(-1)?.observed).toBe(false)
})

test('a device that goes away is reported once as a failure, and leaving adds nothing', async () => {
  const { rerender, settle, unmount } = await sign()
  rerender({ device: null, recipient: '0x2' })
  await settle(10_000)
  unmount()
  expect(reports).toMatchObject([
    { status: 'failure', operationalOnly: true, errorCategory: 'device' },
  ])
})
