// @vitest-environment jsdom
import { render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { expect, test } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import StacksOperationDetails from './staking-operation-details.tsx'

test('a payment shows its memo', () => {
  const account = makeTestAccount('SP1')
  const operation = makeTestOperation(account.id, { extra: { memo: 'Customer 4711' } })
  render(
    <I18nextProvider i18n={i18n}>
      <StyleProvider selectedPalette="light">
        <StacksOperationDetails account={account} operation={operation} />
      </StyleProvider>
    </I18nextProvider>,
  )
  expect(screen.getByText('Customer 4711')).toBeTruthy()
})
