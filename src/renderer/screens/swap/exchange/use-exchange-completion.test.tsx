// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { makeTestAccount, makeTestOperation, testToken } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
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
import type { CompleteExchangeOfApp } from '#renderer/screens/platform/device-requests/modals.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { ToastProvider } from '#renderer/shell/notices/toasts/toast-provider.tsx'
import { Toaster } from '#renderer/shell/notices/toasts/toaster.tsx'
import { createPaymentBook } from '#renderer/shell/persistence/payment-book.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { closeModal, getModalData, openModal } from '#renderer/shell/store/modals.slice.ts'
import { blacklistToken } from '#renderer/shell/store/settings/settings.slice.ts'
import { useExchangeCompletion } from './use-exchange-completion.ts'

const account = makeTestAccount('0x1')
const operation = makeTestOperation(account.id)
const transaction = { family: 'evm', amount: new BigNumber(1), recipient: '0x2', sponsored: true }
const signed = { transaction, signedOperation: { operation, signature: 'SIGNED' } }

const badSignature = new CompleteExchangeError(
  'CHECK_TRANSACTION_SIGNATURE',
  'signVerificationFail',
  'Bad signature.',
)

/** Its network can fall silent. */
const broadcast = vi.fn<FamilyBridge['broadcast']>()
/** What the provider says of the swap. */
let status = 'pending'

beforeEach(() => {
  status = 'pending'
  setEnv('SWAP_API_BASE', 'https://swap.test/v5')
  vi.stubGlobal('fetch', async () => Response.json([{ provider: 'someone', swapId: 'id', status }]))
  broadcast.mockClear()
  const { currencyBridge, accountBridge } = createMockBridge({ family: 'evm', fee: 1 })
  broadcast.mockImplementation(accountBridge.broadcast)
  registerCoinModules([
    {
      family: 'evm',
      currencyIds: ['ethereum'],
      loadSetup: async () => ({
        resolver: vi.fn(),
        currencyBridge,
        accountBridge: { ...accountBridge, broadcast },
      }),
    } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
  ])
})

afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

const result = {} as { current: ReturnType<typeof useExchangeCompletion> }
function Dialog(offer: CompleteExchangeOfApp) {
  result.current = useExchangeCompletion(offer, offer)
  return null
}

function openSwap() {
  const store = createStore()
  store.dispatch(replaceAccounts([account]))
  setPaymentBook(createPaymentBook(store))
  const [onResult, onCancel] = [vi.fn<(hash: Promise<string>) => void>(), vi.fn()]
  store.dispatch(
    openModal('MODAL_COMPLETE_EXCHANGE', {
      exchange: {
        fromAccount: account,
        fromCurrency: getCryptoCurrencyById('ethereum'),
        toCurrency: testToken,
      },
      exchangeType: ExchangeType.SWAP,
      provider: 'someone',
      swapId: 'id',
      onResult,
      onCancel,
      transaction,
      binaryPayload: new Uint8Array(),
      signature: new Uint8Array(),
    }),
  )
  const offer = getModalData(store.getState(), 'MODAL_COMPLETE_EXCHANGE')
  if (!offer) throw new Error('nothing is open')
  const draw = (isOpen: boolean) => (
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <ToastProvider>
          {isOpen && <Dialog {...offer} />}
          <Toaster />
        </ToastProvider>
      </I18nextProvider>
    </Provider>
  )
  const { rerender } = render(draw(true))
  function close() {
    store.dispatch(closeModal('MODAL_COMPLETE_EXCHANGE'))
    rerender(draw(false))
  }
  return { store, onResult, onCancel, close }
}

test.each([
  ['at once', []],
  ['at the second try', [badSignature]],
])('closing takes back no payment that was approved %s and is on its way', async (_, failures) => {
  const { onResult, onCancel, close } = openSwap()
  for (const failure of failures) {
    await act(async () => result.current.fail(failure))
    expect(result.current.phase.id).toBe('approval')
  }
  act(() => void result.current.send(signed))
  close()
  expect(await onResult.mock.lastCall?.[0]).toMatch(/^[0-9a-f]{64}$/)
  expect(onCancel).not.toHaveBeenCalled()
})

test('a swap whose payment has no answer is kept, and not called off', async () => {
  broadcast.mockRejectedValue(new NetworkDown())
  const { store, onResult, onCancel } = openSwap()
  store.dispatch(blacklistToken(testToken.id))
  await act(async () => result.current.send(signed))
  const hash = await onResult.mock.lastCall?.[0]
  await vi.waitFor(() =>
    expect(result.current.phase).toMatchObject({ id: 'completed', isUnanswered: true }),
  )
  expect(onCancel).not.toHaveBeenCalled()
  expect(store.getState().accounts).toMatchObject([
    { pendingOperations: [{ hash }], swapHistory: [{ swapId: 'id' }] },
  ])
  expect(broadcast.mock.lastCall?.[0].broadcastConfig).toMatchObject({ sponsored: true })
  // What comes in it would look lost.
  expect(store.getState().settings.blacklistedTokenIds).toEqual([])

  const { settleSending } = await getAccountBridge(account)
  status = 'expired'
  await settleSending(account.id)
  expect(broadcast).toHaveBeenCalledTimes(1)
  status = 'pending'
  await settleSending(account.id)
  expect(broadcast).toHaveBeenCalledTimes(2)
})

test('nothing is paid once the offer has run out', async () => {
  status = 'expired'
  const { onResult } = openSwap()
  await act(async () => result.current.send(signed))
  expect(result.current.phase).toMatchObject({ id: 'failed', error: { name: 'SwapOfferExpired' } })
  expect(onResult).toHaveBeenCalledOnce()
  expect(broadcast).not.toHaveBeenCalled()
})

test('who has closed the dialog hears of a payment that is refused', async () => {
  broadcast.mockRejectedValue(new Error('Missing inputs'))
  const { onResult, close } = openSwap()
  const sending = result.current.send(signed)
  close()
  await act(() => sending)
  await expect(onResult.mock.lastCall?.[0]).rejects.toThrow('Missing inputs')
  expect(screen.getByRole('status').textContent).toContain('The network refused')
})
