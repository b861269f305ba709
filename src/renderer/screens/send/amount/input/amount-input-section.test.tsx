// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { type ReactNode, useState } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { receiveRates } from '#core/countervalues/countervalues.ts'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import type { FiatCurrency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { supplyHost } from '#design/host/host.ts'
import { useCountervalueTyping } from '#renderer/screens/flow-frame/amount/use-countervalue-typing.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { type SendFlow, SendFlowProvider } from '../../flow/flow-context.tsx'
import type { AmountEntry } from '../../flow/flow-types.ts'
import { AmountInputSection } from './amount-input-section.tsx'
import { useAmountEntry } from './use-amount-entry.ts'

supplyHost({ useDisplayLocale: () => 'en' })
afterEach(cleanup)

function Section({ code, decimals }: { code: string; decimals: number }) {
  const [text, setText] = useState('')
  return (
    <I18nextProvider i18n={i18n}>
      <AmountInputSection
        amountValue={text}
        amountInputMaxDecimalLength={decimals}
        currencyText={code}
        currencyPosition="end"
        onAmountChange={setText}
        amountMessage={undefined}
        onMessageLinkPress={() => {}}
      />
    </I18nextProvider>
  )
}

test.each([
  ['9.5E-05', 'BTC', 8, '0.000095'],
  ['150,000', 'JPY', 0, '150 000'],
  ['1,234.5 BTC', 'BTC', 8, '1 234.5'],
  // None of these may become another amount.
  ['150,000', 'XRP', 6, ''],
  ['0.5 ETH', 'BTC', 8, ''],
  ['0.1 - 0.2', 'BTC', 8, ''],
  ['1234567890123456', 'BTC', 8, ''],
])('pasting %j as %s', (pasted, code, decimals, shown) => {
  render(<Section code={code} decimals={decimals} />)
  const field = screen.getByRole<HTMLInputElement>('textbox')
  fireEvent.paste(field, { clipboardData: { getData: () => pasted } })
  expect(field.value).toBe(shown)
  expect(screen.queryByText(/cannot be read as one number/) === null).toBe(shown !== '')

  fireEvent.input(field, { target: { value: '7' } })
  expect(screen.queryByText(/cannot be read as one number/)).toBeNull()
})

const account = makeTestAccount('0x1')

function useNewField() {
  const [amount, onChange] = useState(new BigNumber(0))
  const { amountValue, onAmountChange } = useAmountEntry({ account, amount, onChange })
  return { amount, text: amountValue, type: () => onAmountChange('1000') }
}

function useOlderField() {
  const [amount, onChange] = useState(new BigNumber(0))
  const typing = useCountervalueTyping(account.currency, amount, onChange)
  const text = typing?.value.shiftedBy(-2).toFixed()
  return { amount, text, type: () => typing?.onChange(new BigNumber(100_000)) }
}

/** Keeps what was typed, as the flow does. */
function Surroundings({ store, children }: SurroundingsProps) {
  const [amountEntry, setEntry] = useState<AmountEntry>({ side: 'fiat' })
  const setAmountEntry = (changes: Partial<AmountEntry>) =>
    setEntry(latest => ({ ...latest, ...changes }))
  const flow = { state: { amountEntry }, actions: { setAmountEntry } } as unknown as SendFlow
  return (
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <SendFlowProvider value={flow}>{children}</SendFlowProvider>
      </I18nextProvider>
    </Provider>
  )
}
type SurroundingsProps = { store: ReturnType<typeof createStore>; children: ReactNode }

test.each([
  ['newer', useNewField],
  ['older', useOlderField],
])('money that was typed stays as much when its rate moves: the %s field', (_, useField) => {
  const store = createStore()
  const dollar = findFiatCurrency('USD') as FiatCurrency
  const pair = countervaluePairId({ from: account.currency, to: dollar })
  const setRate = (price: number) =>
    act(() => void store.dispatch(receiveRates({ [pair]: { latest: { price, time: 0 } } })))
  setRate(2000)
  const { result } = renderHook(useField, {
    wrapper: props => <Surroundings store={store} {...props} />,
  })
  const read = () => [result.current.text, result.current.amount.shiftedBy(-18).toFixed()]
  act(() => void result.current.type())
  expect(read()).toEqual(['1000', '0.5'])
  setRate(2500)
  expect(read()).toEqual(['1000', '0.4'])
})
