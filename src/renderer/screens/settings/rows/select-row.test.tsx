// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { expect, it, vi } from 'vitest'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { SelectRow } from './select-row.tsx'

it('an open list keeps its place while the page draws anew', () => {
  const onChange = vi.fn()
  const draw = () => (
    <I18nextProvider i18n={i18n}>
      <StyleProvider selectedPalette="light">
        <SelectRow
          title="Unit"
          desc=""
          choices={['BTC', 'mBTC', 'bit'].map(label => ({ value: label, label }))}
          value="BTC"
          onChange={onChange}
        />
      </StyleProvider>
    </I18nextProvider>
  )
  const { rerender } = render(draw())
  const field = screen.getByRole('combobox')
  for (let step = 0; step < 2; step++) fireEvent.keyDown(field, { key: 'ArrowDown' })
  rerender(draw())
  fireEvent.keyDown(field, { key: 'Enter' })
  expect(onChange).toHaveBeenCalledWith('mBTC')
})
