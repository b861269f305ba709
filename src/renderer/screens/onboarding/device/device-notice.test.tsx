// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { isAddressDoubtful } from '#renderer/shell/store/accounts/doubtful-addresses.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { keepOnboardingMemory, readOnboardingMemory } from '../container/onboarding-memory.ts'
import { DeviceNotice } from './device-notice.tsx'

function drawNotice() {
  const store = createStore()
  render(
    <I18nextProvider i18n={i18n}>
      <Provider store={store}>
        <MemoryRouter>
          <DeviceNotice surprise="alreadySetUp" modelId="tavro" onChangeUseCase={() => {}} />
        </MemoryRouter>
      </Provider>
    </I18nextProvider>,
  )
  return store
}

test('nobody is led back to a device that they were told not to use', async () => {
  keepOnboardingMemory({ deviceModelId: 'tavro', path: '/onboarding/sync/manual/tavro' })
  drawNotice()
  fireEvent.click(screen.getByText('No, it came like this'))
  await screen.findByText('Do not use this device')
  expect(readOnboardingMemory().path).toBeNull()
})

test('words that were written down without the wallet may be others than those of its accounts', () => {
  const { dispatch, getState } = drawNotice()
  const account = makeTestAccount('0x1')
  dispatch(replaceAccounts([account]))
  fireEvent.click(screen.getByText('Yes, I did'))
  expect(isAddressDoubtful(getState(), account)).toBe(true)
})
