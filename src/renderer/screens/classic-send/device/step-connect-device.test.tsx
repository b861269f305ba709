// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setEnv } from '#core/env/env.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { Operation } from '#core/model/operation.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import type { TransactionActionResult } from '#renderer/shell/device-action/adapters/use-transaction-action.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { isModalOpened, openModal } from '#renderer/shell/store/modals.slice.ts'
import { StepConnectDevice } from './step-connect-device.tsx'

let answer: (result: TransactionActionResult) => void
vi.mock('#renderer/shell/device-action/screens/host/device-action-screen.tsx', () => ({
  DeviceActionScreen({ onResult }: { onResult: typeof answer }) {
    answer = onResult
    return 'the device signs'
  },
}))

supplyFakeHost()
setEnv('MOCK', 'seed')
const broadcast = vi.fn()
registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    async loadMockBridge() {
      const mock = createMockBridge({ family: 'evm', fee: 1 })
      return { ...mock, accountBridge: { ...mock.accountBridge, broadcast } }
    },
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
])
beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  broadcast.mockResolvedValue(operation)
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const account = makeTestAccount('0x1')
const operation = makeTestOperation(account.id)
const calls = {
  transitionTo: vi.fn(),
  onOperationBroadcasted: vi.fn(),
  onTransactionError: vi.fn(),
  setSigned: vi.fn(),
}

async function start(onConfirmationHandler?: (operation: Operation) => void) {
  const store = createStore()
  store.dispatch(openModal('MODAL_SEND', { account }))
  const zero = new BigNumber(0)
  const status = { errors: {}, warnings: {}, estimatedFees: zero, amount: zero, totalSpent: zero }
  const { unmount } = await act(async () =>
    render(
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <StepConnectDevice
            account={account}
            status={status}
            onConfirmationHandler={onConfirmationHandler}
            {...calls}
            transaction={{ family: 'evm', amount: zero, recipient: '0x2' }}
          />
        </I18nextProvider>
      </Provider>,
    ),
  )
  return { unmount, isOpen: () => isModalOpened(store.getState(), 'MODAL_SEND') }
}

const sign = () =>
  act(async () => answer({ signedOperation: { operation, signature: '0xsigned' } }))
const wait = () => act(() => vi.advanceTimersByTimeAsync(5000))

it('is done with the device once it has signed, and records what was sent after the dialog is gone', async () => {
  const { unmount } = await start()
  await sign()
  // Otherwise a device that comes back would sign a second payment.
  expect(screen.queryByText('the device signs')).toBeNull()
  unmount()
  await wait()
  expect(broadcast).toHaveBeenCalledOnce()
  expect(calls.onOperationBroadcasted).toHaveBeenCalledWith(operation)
})

it('tells a failure before the signature from one after it', async () => {
  const refusal = new Error('refused')
  await start()
  await act(async () => answer({ transactionSignError: refusal }))
  expect(calls.setSigned).not.toHaveBeenCalled()
  expect(calls.onTransactionError).toHaveBeenCalledWith(refusal)

  broadcast.mockRejectedValue(new Error('no such output'))
  await sign()
  await wait()
  expect(calls.setSigned).toHaveBeenCalledWith(true)
  expect(calls.onTransactionError.mock.lastCall).toMatchObject([{ message: 'no such output' }])
  expect(calls.transitionTo.mock.calls).toEqual([['confirmation'], ['confirmation']])
})

it.each([
  ['its own dialog', false],
  ['no dialog that was opened since', true],
])('closes %s before it hands over the operation', async (_, hasLeft) => {
  const handOver = vi.fn()
  const { unmount, isOpen } = await start(handOver)
  await sign()
  if (hasLeft) unmount()
  await wait()
  expect(handOver).toHaveBeenCalledWith(operation)
  expect(isOpen()).toBe(hasLeft)
  expect(calls.transitionTo).not.toHaveBeenCalled()
})
