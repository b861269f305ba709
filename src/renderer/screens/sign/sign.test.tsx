// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { StrictMode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { cosmosFamily } from '#coins/cosmos/family.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { RequestCancelled } from '#core/errors/wallet-errors.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { type Asker, AskerProvider } from '#design/norva/surfaces/dialog/asker.tsx'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import {
  closeAllModals,
  getModalData,
  type ModalData,
  type ModalName,
  openModal,
} from '#renderer/shell/store/modals.slice.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import SignMessageModal from './message/sign-message-modal.tsx'
import type { SignMessageRequest } from './modals.ts'
import SignRawTransactionModal from './transaction/sign-raw-transaction-modal.tsx'
import SignTransactionModal from './transaction/sign-transaction-modal.tsx'

type Shown = { request: Record<string, unknown>; onResult(result: object): void }
let device: Shown | undefined
vi.mock('#renderer/shell/device-action/screens/host/device-action-screen.tsx', () => ({
  DeviceActionScreen(shown: Shown) {
    device = shown
    return 'the device signs'
  },
}))

const harbour = { address: 'cosmosvaloper1harbour', name: 'Harbour' }
supplyFakeHost()
setEnv('MOCK', 'seed')
registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    loadMockBridge: async () => createMockBridge({ family: 'evm', fee: 1 }),
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
  {
    ...cosmosFamily,
    loadLocalApi: async () => ({ getValidators: async () => ({ items: [harbour] }) }),
    loadMockBridge: async () => createMockBridge({ family: 'cosmos', fee: 1 }),
  } as unknown as CoinModuleDescriptor,
])

let store: AppStore
/** What whoever asked for a signature has heard. */
let answers: unknown[]
// It loads while nobody waits.
beforeAll(() => getAccountBridge(account))
beforeEach(() => {
  store = createStore()
  answers = []
  device = undefined
})
afterEach(cleanup)

const account = makeTestAccount('0x1', { balance: new BigNumber(100) })
const refusal = Object.assign(new Error('no'), { name: 'UserRefusedOnDevice' })
const hear = (answer: unknown) => void answers.push(answer)
const dapp = { account, useApp: 'Ethereum', dependencies: ['Plugin'] }
const requests = {
  MODAL_SIGN_MESSAGE: {
    ...dapp,
    message: { message: 'Hello' },
    onConfirmationHandler: hear,
    onFailHandler: hear,
    onClose: () => hear('left'),
  },
  MODAL_SIGN_RAW_TRANSACTION: { ...dapp, transaction: '0xraw', onResult: hear, onCancel: hear },
  MODAL_SIGN_TRANSACTION: {
    ...dapp,
    onResult: hear,
    onCancel: hear,
    transaction: { family: 'evm', amount: new BigNumber(5), recipient: '0xShop' },
  },
}
const modals = {
  MODAL_SIGN_MESSAGE: SignMessageModal,
  MODAL_SIGN_RAW_TRANSACTION: SignRawTransactionModal,
  MODAL_SIGN_TRANSACTION: SignTransactionModal,
}
type Name = keyof typeof modals

function Host({ name }: { name: Name }) {
  const data = useAppSelector(state => getModalData(state, name))
  const Modal = modals[name] as React.ComponentType<object>
  const { asker } = { ...data } as { asker?: Asker }
  return (
    data && (
      <AskerProvider asker={asker}>
        <Modal {...data} />
      </AskerProvider>
    )
  )
}

async function ask<N extends Name>(name: N, request: ModalData[N] = requests[name] as never) {
  store.dispatch(openModal(name as ModalName, request as never))
  await act(async () =>
    render(
      <StrictMode>
        <Provider store={store}>
          <I18nextProvider i18n={i18n}>
            <MemoryRouter>
              <StyleProvider selectedPalette="light">
                <Host name={name} />
              </StyleProvider>
            </MemoryRouter>
          </I18nextProvider>
        </Provider>
      </StrictMode>,
    ),
  )
}
async function click(name: string) {
  const button = await screen.findByRole<HTMLButtonElement>('button', { name })
  await vi.waitFor(() => expect(button.disabled).toBe(false))
  await act(async () => void fireEvent.click(button))
}
const close = () => act(async () => void fireEvent.click(screen.getByLabelText('Close')))
const tell = (result: object) => act(async () => device?.onResult(result))

const unreadable = Object.assign(new Error('no'), { name: 'BlindSigningDisabled' })
const operation = { signature: '0xsigned' }
it.each<[Name, string, () => Promise<unknown>, unknown]>([
  ['MODAL_SIGN_MESSAGE', 'signs', () => tell({ signature: '0x' }), '0x'],
  ['MODAL_SIGN_MESSAGE', 'refuses', () => tell({ error: refusal }), refusal],
  ['MODAL_SIGN_MESSAGE', 'leaves', close, 'left'],
  [
    'MODAL_SIGN_MESSAGE',
    'reads why the device cannot sign, tries again and leaves',
    async () => {
      await tell({ error: unreadable })
      await screen.findByText('BlindSigningDisabled')
      await click('Try again')
      await tell({ error: unreadable })
      await close()
    },
    unreadable,
  ],
  ['MODAL_SIGN_RAW_TRANSACTION', 'signs', () => tell({ signedOperation: operation }), operation],
  ['MODAL_SIGN_TRANSACTION', 'signs', () => tell({ signedOperation: operation }), operation],
  [
    'MODAL_SIGN_TRANSACTION',
    'refuses and leaves',
    async () => {
      await tell({ transactionSignError: refusal })
      await close()
    },
    refusal,
  ],
  [
    'MODAL_SIGN_RAW_TRANSACTION',
    'refuses, tries again and leaves',
    async () => {
      await tell({ transactionSignError: refusal })
      await click('Try again')
      await close()
    },
    new RequestCancelled('Signature interrupted by user'),
  ],
])('%s: whoever asked hears one thing when the user %s', async (name, _what, act, answer) => {
  await ask(name)
  await click('Continue')
  await act()
  store.dispatch(closeAllModals())
  await Promise.resolve()
  expect(answers).toEqual([answer])
  expect(screen.queryByRole('dialog')).toBeNull()
})

it('hears of a message whose dialog something else closes', async () => {
  await ask('MODAL_SIGN_MESSAGE')
  await act(async () => void store.dispatch(closeAllModals()))
  expect(answers).toEqual(['left'])
})

it('shows the device at once what only programs read', async () => {
  const message = { standard: 'EIP712', message: { domain: { name: 'Shop' } } }
  const request = { ...requests.MODAL_SIGN_MESSAGE, message } satisfies SignMessageRequest
  await ask('MODAL_SIGN_MESSAGE', request)
  expect(device?.request).toMatchObject({ message, appName: 'Ethereum' })
  await screen.findByText('Hide the full message')
  expect(screen.getByTestId('message-to-sign').textContent).toContain('"name": "Shop"')
})

it('draws a message in the order in which it is signed', async () => {
  const message = { message: 'Pay \u202e100\u202c 👩‍🚀\nnow' }
  await ask('MODAL_SIGN_MESSAGE', { ...requests.MODAL_SIGN_MESSAGE, message })
  const shown = screen.getByTestId('message-to-sign').textContent
  expect(shown).toBe('"Pay [U+202E]100[U+202C] 👩‍🚀\nnow"')
})

it('names the validator with whom an app wants to stake, and nobody who is paid', async () => {
  const transaction = {
    family: 'cosmos',
    mode: 'delegate',
    amount: new BigNumber(5),
    recipient: '',
    valAddress: harbour.address,
  }
  const currency = getCryptoCurrencyById('cosmos')
  const staker = makeTestAccount('cosmos1', { currency, balance: new BigNumber(100) })
  await ask('MODAL_SIGN_TRANSACTION', {
    ...requests.MODAL_SIGN_TRANSACTION,
    account: staker,
    transaction,
  })
  await screen.findByText('Validator: Harbour')
  screen.getByText('Delegate')
  expect(screen.queryByText('To')).toBeNull()
})

it.each([
  [false, { dependencies: [account.currency, { appName: 'Plugin' }], requireLatestFirmware: true }],
  [true, { dependencies: [{ appName: 'Plugin' }], requireLatestFirmware: false }],
])('with installations switched off: %s, the device needs these apps', async (isOff, apps) => {
  setEnv('SWAP_DISABLE_APPS_INSTALL', isOff)
  await ask('MODAL_SIGN_TRANSACTION')
  await click('Continue')
  expect(device?.request).toMatchObject(apps)
  setEnv('SWAP_DISABLE_APPS_INSTALL', false)
})

// The last one: a dialog that an app opens takes no clicks at first.
it('says that only the app can change an amount that is too large', async () => {
  const transaction = { ...requests.MODAL_SIGN_TRANSACTION.transaction, amount: new BigNumber(500) }
  const asker = { name: 'Shop', host: 'shop.test' }
  const request = { ...requests.MODAL_SIGN_TRANSACTION, transaction, asker }
  await ask('MODAL_SIGN_TRANSACTION', request)
  expect((await screen.findByRole('alert')).textContent).toContain('Change it there')
})
