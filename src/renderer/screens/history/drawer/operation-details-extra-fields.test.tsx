// @vitest-environment jsdom
import { render } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { expect, test } from 'vitest'
import { makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { OperationDetailsExtraFields } from './operation-details-extra-fields.tsx'

test('codes are told in words or not at all, and memos stay as they were written', () => {
  const extra = {
    talisoOpType: 'IN',
    pltRejectCode: 'insufficientBalance',
    memo: '{{count}} $t(common.close)',
  }
  const operation = makeTestOperation('js:2:concordium:key:', { extra })
  const { container } = render(
    <I18nextProvider i18n={i18n}>
      <StyleProvider selectedPalette="light">
        <OperationDetailsExtraFields operation={operation} />
      </StyleProvider>
    </I18nextProvider>,
  )
  expect(container.textContent).toBe(
    'Why it failedToo little of the tokenMemo{{count}} $t(common.close)',
  )
})
