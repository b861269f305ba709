// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter, useLocation } from 'react-router'
import { expect, it, vi } from 'vitest'
import { UserRefusedFirmwareUpdate } from '#core/errors/device-errors.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { FirmwareUpdateErrorStep } from './firmware-update-error-step.tsx'

const Address = () => <output>{useLocation().pathname + useLocation().search}</output>

it('leads whoever refuses back to the device, and not to the same update again', () => {
  const onDrawerClose = vi.fn()
  render(
    <Provider store={createStore()}>
      <I18nextProvider i18n={i18n}>
        <StyleProvider selectedPalette="light">
          <MemoryRouter initialEntries={['/manager?firmwareUpdate=true']}>
            <Address />
            <FirmwareUpdateErrorStep
              error={new UserRefusedFirmwareUpdate()}
              device={{ deviceId: '1', modelId: 'tavro', wired: true }}
              onRetry={() => {}}
              onDrawerClose={onDrawerClose}
              shouldReloadManagerOnCloseIfUpdateRefused
            />
          </MemoryRouter>
        </StyleProvider>
      </I18nextProvider>
    </Provider>,
  )
  fireEvent.click(screen.getByText('Cancel'))
  expect(onDrawerClose).toHaveBeenCalledOnce()
  expect(document.querySelector('output')?.textContent).toBe('/manager/reload')
})
