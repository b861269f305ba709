// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { AcceptedTokens } from './accepted-tokens.tsx'

supplyFakeHost()
afterEach(cleanup)

const account = makeTestAccount('0.0.5', { currency: getCryptoCurrencyById('hedera') })

test.each([
  ['once the device has shown the address', { isAddressVerified: true }, true],
  ['without a device', { isDeviceSkipped: true }, true],
  ['while the device asks', { isAddressVerified: null }, false],
])('from an address, the way to another token is open: %s', (_when, verification, isOpen) => {
  const store = createStore()
  const closeModal = vi.fn()
  render(
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <StyleProvider selectedPalette="light">
          <AcceptedTokens account={account} closeModal={closeModal} {...verification} />
        </StyleProvider>
      </I18nextProvider>
    </Provider>,
  )
  const link = screen.queryByRole('link', { name: 'Accept a token' })
  expect(link !== null).toBe(isOpen)
  if (!link) return
  fireEvent.click(link)
  expect(closeModal).toHaveBeenCalled()
  const { MODAL_HEDERA_RECEIVE_WITH_ASSOCIATION: opened } = store.getState().modals
  expect(opened).toMatchObject({ isOpened: true, data: { account } })
})
