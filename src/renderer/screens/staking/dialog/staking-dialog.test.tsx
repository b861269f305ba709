// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ComponentType } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { Account } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import type { TransactionActionResult } from '#renderer/shell/device-action/adapters/use-transaction-action.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { accountsLoaded } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { ValidatorField } from '../fields/validator-field.tsx'
import {
  account,
  ClaimDialog,
  MoveDialog,
  positions,
  registerMadeUpFamily,
  StakeDialog,
  TakeBackDialog,
} from '../made-up-family.tsx'
import { StakingDialog } from './staking-dialog.tsx'

type Asked = { request: { transaction: object }; onResult(result: TransactionActionResult): void }
let asked: Asked
vi.mock('#renderer/shell/device-action/screens/host/device-action-screen.tsx', () => ({
  DeviceActionScreen(props: Asked) {
    asked = props
    return 'the device signs'
  },
}))

const broadcast = vi.fn()
const prepareTransaction = vi.fn(async (_account: Account, one: TransactionCommon) => one)
registerMadeUpFamily({ broadcast, findSent: async () => undefined, prepareTransaction })
supplyFakeHost({
  DeviceActionErrorScreen: ({ error, list }) => (
    <p>
      {error.name}: {list}
    </p>
  ),
})
const operation = makeTestOperation(account.id)

beforeEach(() => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  vi.resetAllMocks()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

async function open(Dialog: ComponentType<{ hasPreferred?: boolean }>) {
  const store = createStore()
  store.dispatch(accountsLoaded({ accounts: [account], accountsUserData: [] }))
  store.dispatch(openModal('MODAL_DELEGATE', undefined))
  await act(async () =>
    render(
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <StyleProvider selectedPalette="light">
            <MemoryRouter>
              <Dialog hasPreferred />
            </MemoryRouter>
          </StyleProvider>
        </I18nextProvider>
      </Provider>,
    ),
  )
  await settle()
}

const settle = () => act(() => vi.advanceTimersByTimeAsync(5000))

async function press(name: string) {
  fireEvent.click(screen.getByRole('button', { name }))
  await settle()
}

const pressEscape = () => fireEvent.keyDown(screen.getByRole('dialog'), { key: 'Escape' })

async function typeAmount(value: string) {
  fireEvent.change(screen.getByLabelText('Amount'), { target: { value } })
  await settle()
}

async function answer(result: TransactionActionResult) {
  await act(async () => asked.onResult(result))
  await settle()
}

const signedOperation = { operation, signature: 'signed' }
const canContinue = () =>
  !screen.getByRole<HTMLButtonElement>('button', { name: 'Continue' }).disabled

it('leads from the form over a refusal to the sent transaction', async () => {
  broadcast.mockResolvedValue(operation)
  await open(StakeDialog)
  expect(canContinue()).toBe(false)
  await typeAmount('2.5')
  await press('Continue')
  expect(asked.request.transaction).toMatchObject({
    mode: 'stake',
    recipient: 'harbour.pool.near',
    amount: expect.objectContaining({ e: 24 }),
  })

  const refusal = Object.assign(new Error(), { name: 'UserRefusedOnDevice' })
  await answer({ transactionSignError: refusal })
  await press('Try again')
  expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe('2.5')

  await press('Continue')
  pressEscape()
  await answer({ signedOperation })
  expect(screen.getByText('Your transaction is on its way')).toBeTruthy()
  expect(broadcast).toHaveBeenCalledTimes(1)
  pressEscape()
  expect(screen.queryByRole('dialog')).toBeNull()
})

it('calls it no mistake that nobody is chosen yet', async () => {
  await open(() => <StakeDialog />)
  expect(screen.getByText('Choose a validator')).toBeTruthy()
  expect(screen.queryByRole('alert')).toBeNull()
})

it('says once why nothing could be checked, though fields show the errors of the whole', async () => {
  const error = new NetworkDown()
  prepareTransaction.mockRejectedValue(error)
  const list = { account, validators: [], error, chosen: undefined, onChoose: () => {} }
  const analytics = { action: '', currency: '', closed: '', result: '' }
  const component = () => <ValidatorField {...list} />
  const steps = [{ id: 'number', component, fields: ['transaction'] }]
  const dialog = { account, analytics, steps, texts: 'madeUp.stake', start: {} }
  await open(() => <StakingDialog name="MODAL_DELEGATE" {...dialog} />)
  expect(screen.getByRole('alert').textContent).toContain('The service cannot be reached')
  expect(canContinue()).toBe(false)
})

it('offers no second try when the network may have taken the first', async () => {
  vi.spyOn(appLogger, 'critical').mockReturnValue()
  broadcast.mockRejectedValue(new NetworkDown())
  await open(StakeDialog)
  await typeAmount('2.5')
  await press('Continue')
  await answer({ signedOperation })
  await settle() // the wallet looks for it in the network
  expect(screen.getByText('Your transaction may be on its way')).toBeTruthy()
  expect(screen.getAllByRole('button').map(({ textContent }) => textContent)).toEqual(['', 'Close'])
})

it('names what the network said when it refused', async () => {
  vi.spyOn(appLogger, 'critical').mockReturnValue()
  broadcast.mockRejectedValue(new Error('the pool is closed'))
  await open(StakeDialog)
  await typeAmount('2.5')
  await press('Continue')
  await answer({ signedOperation })
  expect(screen.getByText(/TransactionBroadcastError: .*: the pool is closed/)).toBeTruthy()
})

it('offers no second try either when somebody else has the signature', async () => {
  await open(StakeDialog)
  await typeAmount('2.5')
  await press('Continue')
  await answer({ transactionSignError: Object.assign(new Error(), { mayBeSent: true }) })
  expect(screen.getByText('Close')).toBeTruthy()
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull()
})

it('takes no more from a position than is there', async () => {
  await open(TakeBackDialog)
  expect(canContinue()).toBe(true)
  await typeAmount('13')
  expect(screen.getByText('You can take at most 12.5 NEAR')).toBeTruthy()
  expect(canContinue()).toBe(false)
  await press('50%')
  expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe('6.25')
  expect(canContinue()).toBe(true)
})

it('takes back nothing that another installation has taken back', async () => {
  const gone = positions.splice(0, 1)
  onTestFinished(() => void positions.unshift(...gone))
  await open(TakeBackDialog)
  expect(screen.getByText('This has been done already')).toBeTruthy()
  expect(canContinue()).toBe(false)
})

it('warns where no field does, and lets people go on', async () => {
  await open(() => <ClaimDialog amount={0.0005} />)
  expect(screen.getByRole('alert').textContent).toContain('The network fee is high')
  expect(canContinue()).toBe(true)
})

it('says why nothing happens while the network is silent', async () => {
  prepareTransaction.mockReturnValue(new Promise(() => {}))
  await open(StakeDialog)
  await typeAmount('2.5')
  expect(screen.queryByText('Waiting for the network')).toBeNull()
  await settle()
  await settle()
  expect(screen.queryByText('Waiting for the network')).not.toBeNull()
})

it('moves a stake only to somebody else, and says what is missing', async () => {
  await open(MoveDialog)
  expect(screen.queryByText('nord.pool.near')).toBeNull()
  expect(canContinue()).toBe(false)
  expect(screen.getByText('Choose a validator')).toBeTruthy()
  fireEvent.click(screen.getByText('Harbour'))
  await settle()
  expect(canContinue()).toBe(true)
})
