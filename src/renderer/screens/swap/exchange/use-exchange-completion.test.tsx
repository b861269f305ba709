// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { beforeEach, expect, test, vi } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setPaymentBook } from '#core/bridges/sending.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { CompleteExchangeError } from '#exchange/completion/exchange-errors.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'
import { createPaymentBook } from '#renderer/shell/persistence/payment-book.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { closeModal, getModalData, openModal } from '#renderer/shell/store/modals.slice.ts'
import { useExchangeCompletion } from './use-exchange-completion.ts'

const account = makeTestAccount('0x1')
const operation = makeTestOperation(account.id)

const badSignature = new CompleteExchangeError(
  'CHECK_TRANSACTION_SIGNATURE',
  'signVerificationFail',
  'Bad signature.',
)

/** Its network can fall silent. */
const broadcast = vi.fn<FamilyBridge['broadcast']>()

beforeEach(() => {
  setEnv('MOCK', 'seed')
  const { currencyBridge, accountBridge } = createMockBridge({ family: 'evm', fee: 1 })
  broadcast.mockImplementation(accountBridge.broadcast)
  registerCoinModules([
    {
      family: 'evm',
      currencyIds: ['ethereum'],
      loadMockBridge: async () => ({
        currencyBridge,
        accountBridge: { ...accountBridge, broadcast },
      }),
    } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
  ])
})

function openSwap() {
  const store = createStore()
  store.dispatch(replaceAccounts([account]))
  setPaymentBook(createPaymentBook(store))
  const [onResult, onCancel] = [vi.fn<(hash: Promise<string>) => void>(), vi.fn()]
  store.dispatch(
    openModal('MODAL_COMPLETE_EXCHANGE', {
      exchange: { fromAccount: account, fromCurrency: getCryptoCurrencyById('ethereum') },
      exchangeType: ExchangeType.SWAP,
      provider: 'someone',
      swapId: 'id',
      onResult,
      onCancel,
      transaction: { family: 'evm', amount: new BigNumber(1), recipient: '0x2' },
      binaryPayload: new Uint8Array(),
      signature: new Uint8Array(),
    }),
  )
  const offer = getModalData(store.getState(), 'MODAL_COMPLETE_EXCHANGE')
  if (!offer) throw new Error('nothing is open')
  const hook = renderHook(() => useExchangeCompletion(offer, offer), {
    wrapper: ({ children }: { children: ReactNode }) => (
      <Provider store={store}>{children}</Provider>
    ),
  })
  return { store, onResult, onCancel, ...hook }
}

test.each([
  ['at once', []],
  ['at the second try', [badSignature]],
])('closing takes back no payment that was approved %s and is on its way', async (_, failures) => {
  const { store, onResult, onCancel, result, unmount } = openSwap()
  for (const failure of failures) {
    await act(async () => result.current.fail(failure))
    expect(result.current.phase.id).toBe('approval')
  }
  act(() => void result.current.send({ operation, signature: 'SIGNED' }))
  store.dispatch(closeModal('MODAL_COMPLETE_EXCHANGE'))
  unmount()
  expect(await onResult.mock.lastCall?.[0]).toMatch(/^[0-9a-f]{64}$/)
  expect(onCancel).not.toHaveBeenCalled()
})

test('a swap whose payment has no answer is kept, and not called off', async () => {
  broadcast.mockRejectedValue(new NetworkDown())
  const { store, onResult, onCancel, result } = openSwap()
  await act(async () =>
    result.current.sign({ family: 'evm', amount: new BigNumber(1), recipient: '' }),
  )
  await act(async () => result.current.send({ operation, signature: 'SIGNED' }))
  const hash = await onResult.mock.lastCall?.[0]
  await vi.waitFor(() =>
    expect(result.current.phase).toMatchObject({ id: 'completed', isUnanswered: true }),
  )
  expect(onCancel).not.toHaveBeenCalled()
  expect(store.getState().accounts).toMatchObject([
    { pendingOperations: [{ hash }], swapHistory: [{ swapId: 'id' }] },
  ])
})
