// @vitest-environment jsdom
import { act, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { expect, it, vi } from 'vitest'
import { concordiumFamily } from '#coins/concordium/family.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setAnalyticsClient, setAnalyticsEnabledGetter } from '#core/analytics/analytics-hub.ts'
import { getAccountBridgeByFamily } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { MemoField } from './memo-field.tsx'

registerCoinModules([concordiumFamily])
const account = makeTestAccount('owner', { currency: getCryptoCurrencyById('concordium') })
const zero = new BigNumber(0)
const status = { errors: {}, warnings: {}, estimatedFees: zero, amount: zero, totalSpent: zero }

function Field() {
  const [transaction, setTransaction] = useState<TransactionCommon>({
    family: 'concordium',
    amount: zero,
    recipient: '',
  })
  return <MemoField {...{ account, transaction, status }} onChange={setTransaction} />
}

it('tells analytics whether there is a memo, and never what it says', async () => {
  await getAccountBridgeByFamily('concordium')
  const events: object[] = []
  setAnalyticsClient({
    track: (name, properties) => void events.push({ name, ...properties }),
    log() {},
  })
  setAnalyticsEnabledGetter(() => true)
  await act(async () =>
    render(
      <Provider store={createStore()}>
        <I18nextProvider i18n={i18n}>
          <StyleProvider selectedPalette="light">
            <Field />
          </StyleProvider>
        </I18nextProvider>
      </Provider>,
    ),
  )
  const input = screen.getByTestId<HTMLInputElement>('memo-tag-input')
  for (const value of ['Invoice 7', '']) {
    fireEvent.change(input, { target: { value } })
    expect(input.value).toBe(value)
  }
  const event = { name: 'button_clicked2', button: 'input' }
  const expected = [true, false].map(hasMemo => ({ ...event, hasMemo }))
  await vi.waitFor(() => expect(events).toMatchObject(expected))
  expect(JSON.stringify(events)).not.toContain('Invoice')
})
