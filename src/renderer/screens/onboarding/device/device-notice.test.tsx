// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { keepOnboardingMemory, readOnboardingMemory } from '../container/onboarding-memory.ts'
import { DeviceNotice } from './device-notice.tsx'

test('nobody is led back to a device that they were told not to use', async () => {
  keepOnboardingMemory({ deviceModelId: 'tavro', path: '/onboarding/sync/manual/tavro' })
  render(
    <I18nextProvider i18n={i18n}>
      <Provider store={createStore()}>
        <MemoryRouter>
          <DeviceNotice surprise="alreadySetUp" modelId="tavro" onChangeUseCase={() => {}} />
        </MemoryRouter>
      </Provider>
    </I18nextProvider>,
  )
  fireEvent.click(screen.getByText('No, it came like this'))
  await screen.findByText('Do not use this device')
  expect(readOnboardingMemory().path).toBeNull()
})
