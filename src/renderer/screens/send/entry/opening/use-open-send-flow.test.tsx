// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { type ReactNode, useContext } from 'react'
import { Provider } from 'react-redux'
import { expect, it } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import type { Account } from '#core/model/account.ts'
import { FlowOpenersContext } from '#renderer/shell/deep-links/flow-openers.ts'
import { accountsLoaded } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { closeModal, openModal } from '#renderer/shell/store/modals.slice.ts'
import { FlowOpenersProvider } from './flow-openers-provider.tsx'
import { type OpenSendParams, useOpenSendFlow } from './use-open-send-flow.ts'

const account = makeTestAccount('0x1')
const token = makeTestTokenAccount(account)
const transaction = { family: 'evm', amount: new BigNumber(0), recipient: '' }

type Flag = { families?: unknown; excludedCurrencyIds?: unknown }

function open(params: OpenSendParams, flag: Flag, accounts: Account[] = [account]) {
  const store = createStore()
  store.dispatch(accountsLoaded({ accounts, accountsUserData: [] }))
  store.dispatch(setOverride({ key: 'newSendFlow', value: { enabled: true, params: flag } }))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  renderHook(useOpenSendFlow, { wrapper }).result.current.openSend(params)
  return store
}

function getOpened({ getState }: ReturnType<typeof open>) {
  const { sendFlow, modals, modularDialog } = getState()
  if (modularDialog.isOpen) return ['picker', modularDialog.dialogParams]
  return sendFlow.isOpen ? ['new', sendFlow.data?.params] : ['classic', modals.MODAL_SEND?.data]
}

const evm = { families: ['evm'] }
const whole = '1000000000000000000000'

it.each<[string, OpenSendParams, Flag, string, object]>([
  ['an admitted family', { account, amount: new BigNumber(whole) }, evm, 'new', { amount: whole }],
  ['a link in whole coins', { account, coins: '1000' }, evm, 'new', { amount: whole }],
  ['a token of one', { account: token, parentAccount: account }, evm, 'new', { fromMAD: false }],
  ['another family', { account, amount: whole }, {}, 'classic', { amount: new BigNumber(whole) }],
  [
    'an excluded currency',
    { account },
    { ...evm, excludedCurrencyIds: ['ethereum'] },
    'classic',
    {},
  ],
  ['a prepared transaction', { account, transaction }, evm, 'classic', { transaction }],
  ['no account', {}, evm, 'picker', { currencies: [], areCurrenciesFiltered: false }],
  ['no account, and the older dialog', { source: 'x' }, { families: 'evm' }, 'classic', {}],
  [
    'a certain coin, and the older dialog',
    { currencyIds: ['solana'] },
    { families: 'evm' },
    'picker',
    { currencies: ['solana'] },
  ],
])('opens for %s what serves it', (_, params, flag, dialog, data) => {
  expect(getOpened(open(params, flag))).toEqual([dialog, expect.objectContaining(data)])
})

it('asks for an account, and goes on with it', () => {
  const store = open({ currencyIds: ['ethereum'], coins: '1000', source: 'pay' }, evm, [])
  const { dialogParams } = store.getState().modularDialog
  expect(dialogParams).toMatchObject({ currencies: ['ethereum'], areCurrenciesFiltered: true })
  dialogParams?.onAccountSelected?.(account)
  expect(getOpened(store)).toEqual([
    'new',
    { account, amount: whole, source: 'pay', fromMAD: false, parentAccount: undefined },
  ])
})

it('covers no other dialog when a link asks for a payment', () => {
  const store = createStore()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <FlowOpenersProvider>{children}</FlowOpenersProvider>
    </Provider>
  )
  const { current } = renderHook(() => useContext(FlowOpenersContext), { wrapper }).result
  store.dispatch(openModal('MODAL_DELEGATE'))
  current?.openSendFlow({ account })
  expect(store.getState().sendFlow.isOpen).toBe(false)
  store.dispatch(closeModal('MODAL_DELEGATE'))
  current?.openSendFlow({ account })
  expect(store.getState().sendFlow.isOpen).toBe(true)
})
