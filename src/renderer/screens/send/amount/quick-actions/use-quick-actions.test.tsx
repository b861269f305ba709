// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { type ReactNode, useState } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { expect, it } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useQuickActions } from './use-quick-actions.ts'

const wrapper = ({ children }: { children: ReactNode }) => (
  <Provider store={createStore()}>
    <I18nextProvider i18n={i18n}>{children}</I18nextProvider>
  </Provider>
)

const currency = getCryptoCurrencyById('ethereum')
const parentAccount = makeTestAccount('eth', { currency, balance: new BigNumber(1) })
const account = makeTestTokenAccount(parentAccount)
const availableBalance = new BigNumber(250e6)

function useAmount() {
  const [amount, onSetAmountFromRatio] = useState(new BigNumber(20e6))
  const transaction = { amount } as TransactionCommon
  const choice = { account, parentAccount, transaction, availableBalance, onSetAmountFromRatio }
  return { amount, actions: useQuickActions({ ...choice, onSelectMax: () => {} }) }
}

it('a token has shares of its own, however small its unit is beside that of the coin', () => {
  const { result } = renderHook(useAmount, { wrapper })
  const listActive = () => result.current.actions.filter(({ active }) => active).map(({ id }) => id)
  expect(listActive()).toEqual([])
  act(() => result.current.actions[1]?.onClick())
  act(() => result.current.actions[0]?.onClick())
  expect(result.current.amount.toNumber()).toBe(62.5e6)
  expect(listActive()).toEqual(['quarter'])
})
