// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { I18nextProvider } from 'react-i18next'
import { afterEach, expect, test } from 'vitest'
import { supplyHost } from '#design/host/host.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { AmountInputSection } from './amount-input-section.tsx'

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
  expect(screen.queryByText(/cannot be read as one amount/) === null).toBe(shown !== '')

  fireEvent.input(field, { target: { value: '7' } })
  expect(screen.queryByText(/cannot be read as one amount/)).toBeNull()
})
