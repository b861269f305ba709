// @vitest-environment jsdom
import { act, fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, expect, it, vi } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { TokenSelector } from './token-selector.tsx'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const makeToken = (name: string) => ({
  id: `stellar/asset/${name}`,
  name,
  ticker: name,
  network: 'stellar',
  contract_address: name,
  token_identifier: name,
  units: [{ name, code: name, magnitude: 7 }],
})

it('finds a token on any page, also when the service was away for a moment', async () => {
  supplyFakeHost()
  vi.useFakeTimers()
  setEnv('CAL_SERVICE_URL', 'https://cal.test')
  let isAway = true
  const answer = async (url: string) => {
    const page = Number(new URL(url).searchParams.get('cursor') ?? 0)
    if (isAway && page === 1) return new Response('', { status: 503 })
    const headers = page < 3 ? { 'X-Taliso-Next': String(page + 1) } : undefined
    return Response.json([makeToken(`Page ${page}`)], { headers })
  }
  vi.stubGlobal('fetch', answer)
  const network = getCryptoCurrencyById('stellar')
  render(
    <Provider store={createStore()}>
      <I18nextProvider i18n={i18n}>
        <StyleProvider selectedPalette="light">
          <TokenSelector inputId="token" network={network} value={undefined} onChange={() => {}} />
        </StyleProvider>
      </I18nextProvider>
    </Provider>,
  )
  const wait = () => act(() => vi.advanceTimersByTimeAsync(12_000))
  await wait()
  expect(screen.queryByText('The service is not available')).not.toBeNull()
  isAway = false
  await wait()
  fireEvent.keyDown(screen.getByRole('combobox'), { key: 'ArrowDown' })
  expect(screen.queryAllByRole('option')).toHaveLength(4)
  expect(screen.queryByText('The service is not available')).toBeNull()
})
