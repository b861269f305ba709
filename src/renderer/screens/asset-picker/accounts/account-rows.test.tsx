// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { importRates } from '#core/countervalues/countervalues.ts'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountRows } from './use-account-rows.ts'

it('writes no value where no price is known, and nothing as 0 where there is one', () => {
  const account = makeTestAccount('0x1')
  const store = createStore()
  store.dispatch(replaceAccounts([account]))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  const readValue = () =>
    renderHook(() => useAccountRows(account.currency), { wrapper }).result.current.rows[0]
      ?.fiatValue
  expect(readValue()).toBeUndefined()

  const to = counterValueCurrencySelector(store.getState())
  const price = { latest: { price: 100, time: Date.now() }, history: undefined }
  store.dispatch(importRates({ [countervaluePairId({ from: account.currency, to })]: price }))
  expect(readValue()).toBe('$0.00')
})
