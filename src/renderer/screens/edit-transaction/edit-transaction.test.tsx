// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setEnv } from '#core/env/env.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { EditTransactionModal } from './edit-transaction-modal.tsx'

// The steps are the same with and without the family's own pieces.
vi.mock(import('#renderer/shell/families/family-ui-modules.ts'), async importOriginal => ({
  ...(await importOriginal()),
  getFamilyUiModule: () => undefined,
}))

const edits = {
  isEditableOperation: () => true,
  hasMinimumFundsToSpeedUp: vi.fn(),
  hasMinimumFundsToCancel: vi.fn(),
  getEditTransactionPatch: vi.fn(),
  isTransactionConfirmed: vi.fn(),
}

supplyFakeHost()
setEnv('MOCK', 'seed')
registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    async loadMockBridge() {
      const mock = createMockBridge({ family: 'evm', fee: 1 })
      return { ...mock, accountBridge: { ...mock.accountBridge, ...edits } }
    },
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
])
// It loads while nobody waits.
beforeAll(() => getAccountBridge(account))
beforeEach(() => {
  vi.useFakeTimers()
  edits.hasMinimumFundsToSpeedUp.mockResolvedValue(true)
  edits.hasMinimumFundsToCancel.mockResolvedValue(true)
  edits.getEditTransactionPatch.mockResolvedValue({ recipient: '0xSelf' })
  edits.isTransactionConfirmed.mockResolvedValue(false)
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const id = makeTestAccount('0x1').id
const sent = (hash: string, number: number) =>
  makeTestOperation(id, { id: hash, hash, transactionSequenceNumber: new BigNumber(number) })
const account = makeTestAccount('0x1', {
  balance: new BigNumber(1000),
  pendingOperations: [sent('second', 8), sent('first', 7)],
})
const transaction = { family: 'evm', amount: new BigNumber(100), recipient: '0xShop' }

async function open(transactionHash: string) {
  const store = createStore()
  store.dispatch(openModal('MODAL_LOTTIE_DEBUGGER'))
  await act(async () =>
    render(
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <StyleProvider selectedPalette="light">
            <EditTransactionModal
              account={account}
              transactionHash={transactionHash}
              modalName="MODAL_LOTTIE_DEBUGGER"
              transactionToUpdate={transaction}
              FeesStep={() => null}
            />
          </StyleProvider>
        </I18nextProvider>
      </Provider>,
    ),
  )
  await wait(100)
}
const wait = (time: number) => act(() => vi.advanceTimersByTimeAsync(time))
const button = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Continue' })
const cards = () => screen.getAllByRole<HTMLInputElement>('radio')
async function click(element: HTMLElement | undefined) {
  if (element) fireEvent.click(element)
  await wait(100)
}

it.each([
  ['the oldest payment', 'first', true, true, [true, true]],
  ['a payment behind another one', 'second', true, true, [false, true]],
  ['a payment that leaves nothing for fees', 'first', false, false, [false, false]],
])('%s: what can be done about it', async (_what, hash, canSpeedUp, canCancel, offered) => {
  edits.hasMinimumFundsToSpeedUp.mockResolvedValue(canSpeedUp)
  edits.hasMinimumFundsToCancel.mockResolvedValue(canCancel)
  await open(hash)
  expect(cards().map(({ disabled }) => !disabled)).toEqual(offered)
  expect(button().disabled).toBe(true)
  await click(cards()[1])
  expect(button().disabled).toBe(!canCancel)
})

it('asks again while nobody can tell what can be done', async () => {
  edits.hasMinimumFundsToSpeedUp.mockRejectedValueOnce(new Error('no network'))
  await open('first')
  expect(screen.queryAllByRole('radio')).toEqual([])
  await wait(10_000)
  expect(cards()).toHaveLength(2)
})

it('changes nothing when the change cannot be made, and can be tried again', async () => {
  edits.getEditTransactionPatch.mockRejectedValueOnce(new Error('no network'))
  await open('first')
  await click(cards()[0])
  await click(button())
  expect(screen.getByRole('alert')).toBeTruthy()
  await click(button())
  expect(screen.getByText('Speed up the transaction')).toBeTruthy()
  expect(screen.getByTestId('recipient-address').textContent).toBe('0xSelf')
})

it('stops when the payment is confirmed in the meantime', async () => {
  await open('first')
  await click(cards()[0])
  await click(button())
  expect(button().disabled).toBe(false)
  edits.isTransactionConfirmed.mockResolvedValue(true)
  await wait(10_000)
  expect(button().disabled).toBe(true)
  expect(screen.getByRole('alert').textContent).toContain('has been confirmed')
})
