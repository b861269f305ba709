// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import { makeTestAccount, testToken } from '#core/accounts/account-fixtures.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import type { Account } from '#core/model/account.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { accountsLoaded } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { setIsOnboardingReceiveFlow } from '#renderer/shell/store/onboarding.slice.ts'
import type { ReceiveParams } from '../modals.ts'
import type { ReceiveFlowBodyProps } from './receive-flow-body.tsx'
import ReceiveModal from './receive-modal.tsx'

vi.mock('./receive-flow-body.tsx', () => ({
  ReceiveFlowBody: ({ stepId, params, onChangeAddressVerified, onClose }: ReceiveFlowBodyProps) => (
    <>
      <button type="button" onClick={() => onChangeAddressVerified(true)}>
        {[stepId, params.token?.name].filter(Boolean).join(' ')}
      </button>
      <button type="button" onClick={onClose}>
        close
      </button>
    </>
  ),
}))
const screens = new Set(['/bank'])
vi.mock('#renderer/shell/routes/route-table.ts', () => ({
  hasScreen: (path: string) => screens.has(path),
}))
vi.mock('#renderer/shell/families/family-ui-modules.ts', () => ({ getFamilyUiModule: () => ({}) }))
afterEach(cleanup)

const account = makeTestAccount('0x1')

async function open(
  params: ReceiveParams,
  { accounts = [account], isOnboarding = false }: { accounts?: Account[]; isOnboarding?: boolean },
) {
  const store = createStore()
  store.dispatch(accountsLoaded({ accounts, accountsUserData: [] }))
  store.dispatch(setIsOnboardingReceiveFlow({ isFlow: isOnboarding, isSuccess: false }))
  const banks = { enabled: true, params: { activeCurrencyIds: ['bitcoin'] } }
  store.dispatch(setOverride({ key: 'noah', value: banks }))
  store.dispatch(openModal('MODAL_RECEIVE', params))
  await act(async () =>
    render(
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <StyleProvider selectedPalette="light">
            <MemoryRouter>
              <ReceiveModal {...params} />
            </MemoryRouter>
          </StyleProvider>
        </I18nextProvider>
      </Provider>,
    ),
  )
  return store
}

it.each<[string, ReceiveParams, boolean, boolean]>([
  ['asks whether a bank pays', {}, false, true],
  ['unless the caller knows', { shouldUseReceiveOptions: false }, false, false],
  ['unless no bank pays in this currency', { account }, false, false],
  ['unless the wallet is being set up', {}, true, false],
])('%s', async (_, params, isOnboarding, isAsked) => {
  const store = await open(params, { isOnboarding })
  expect(!!screen.queryByTestId('receive-step-options')).toBe(isAsked)
  // Without an account, the user is asked for the asset first.
  expect(!!screen.queryByText('device')).toBe(!isAsked && !!params.account)
  expect(store.getState().modularDialog.isOpen).toBe(!isAsked && !params.account)
})

it('does not offer a bank whose page is missing', async () => {
  screens.delete('/bank')
  await open({}, {})
  screens.add('/bank')
  expect(screen.queryByTestId('receive-step-options')).toBeNull()
})

it('has a first account added', async () => {
  const store = await open({}, { accounts: [] })
  const { modals, modularDialog } = store.getState()
  expect(modals.MODAL_RECEIVE?.isOpened).toBe(false)
  expect(modularDialog.isOpen).toBe(true)
})

it('asks for a token before its address, on an account that does not hold it yet', async () => {
  const store = await open({ shouldUseReceiveOptions: false }, {})
  const { dialogParams } = store.getState().modularDialog
  await act(async () => dialogParams?.onAccountSelected?.(account, undefined, testToken))
  expect(screen.getByText(`device ${testToken.name}`)).toBeTruthy()
})

it('tells the setup of the wallet whether there is a confirmed address', async () => {
  const store = await open({ account }, { isOnboarding: true })
  fireEvent.click(screen.getByText('device'))
  fireEvent.click(screen.getByText('close'))
  expect(store.getState()).toMatchObject({
    onboarding: { isOnboardingReceiveFlow: false, isOnboardingReceiveSuccess: true },
    modals: { MODAL_RECEIVE: { isOpened: false } },
  })
})
