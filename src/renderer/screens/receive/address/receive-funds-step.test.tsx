// @vitest-environment jsdom
import { render } from '@testing-library/react'
import { Provider } from 'react-redux'
import { expect, it, vi } from 'vitest'
import { makeTestAccount, testToken } from '#core/accounts/account-fixtures.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { blacklistToken } from '#renderer/shell/store/settings/settings.slice.ts'
import type { ReceiveStepProps } from '../dialog/receive-steps.ts'
import { ReceiveFundsStep } from './receive-funds-step.tsx'

vi.mock('#renderer/shell/families/family-ui-modules.ts', () => ({
  getFamilyUiModule: () => ({ StepReceiveFunds: () => null }),
}))

it('shows a hidden token again: what comes in it would look lost', () => {
  const store = createStore()
  store.dispatch(blacklistToken(testToken.id))
  const step = { account: makeTestAccount('0x1'), token: testToken } as ReceiveStepProps
  render(
    <Provider store={store}>
      <ReceiveFundsStep {...step} />
    </Provider>,
  )
  expect(store.getState().settings.blacklistedTokenIds).toEqual([])
})
