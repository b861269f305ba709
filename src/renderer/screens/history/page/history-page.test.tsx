// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, it } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { receiveRates } from '#core/countervalues/countervalues.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import HistoryRoute from './history-page.tsx'

afterEach(cleanup)

it('says that a filter leaves nothing, where one wrong price makes all payments worthless', async () => {
  const store = createStore()
  store.dispatch(updateSettings({ hideSmallValueTokenOperations: true }))
  const account = makeTestAccount('0x1')
  const payment = makeTestOperation(account.id, {
    type: 'IN',
    value: new BigNumber(5e17),
    date: new Date(),
  })
  store.dispatch(replaceAccounts([{ ...account, operations: [payment] }]))
  const show = () =>
    act(async () =>
      render(
        <Provider store={store}>
          <I18nextProvider i18n={i18n}>
            <MemoryRouter initialEntries={['/history']}>
              <HistoryRoute />
            </MemoryRouter>
          </I18nextProvider>
        </Provider>,
      ),
    )
  await show()
  expect(screen.queryByTestId('history-empty-state')).toBeNull()
  await act(async () =>
    store.dispatch(receiveRates({ 'USD ethereum': { latest: { price: 1e-9, time: 0 } } })),
  )
  expect(screen.getByTestId('history-empty-state').textContent).toContain('Your settings hide')
})
