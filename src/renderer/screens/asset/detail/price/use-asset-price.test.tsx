// @vitest-environment jsdom
import { cleanup, renderHook, waitFor } from '@testing-library/react'
import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter, Route, Routes } from 'react-router'
import { afterAll, afterEach, beforeAll, expect, it } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { marketPaths, priceSourcePaths } from '#core/market/market-protocol.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAssetDetailViewModel } from '../use-asset-detail-view-model.ts'
import { useAssetMarketData } from '../use-asset-market-data.ts'
import { useAssetPrice } from './use-asset-price.ts'

const service = 'https://service.test'
const server = setupServer(
  http.get(service + priceSourcePaths.counterCurrencies, () => HttpResponse.json(['usd'])),
)

beforeAll(() => {
  setEnv('TALISO_COUNTERVALUES_API', service)
  setEnv('COINGECKO_API_URL', service)
  server.listen({ onUnhandledRequest: 'error' })
})
afterEach(cleanup)
afterAll(() => server.close())

/** In money that the price source lacks. */
function open() {
  const store = createStore()
  store.dispatch(updateSettings({ counterValue: 'XOF' }))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <MemoryRouter initialEntries={['/asset/some-coin']}>
          <Routes>
            <Route path="/asset/*" element={children} />
          </Routes>
        </MemoryRouter>
      </I18nextProvider>
    </Provider>
  )
  const { result } = renderHook(
    () => {
      const marketData = useAssetMarketData('some-coin', undefined)
      return {
        asset: useAssetDetailViewModel(),
        price: useAssetPrice({ marketData, selectedRange: '1d' }),
      }
    },
    { wrapper },
  )
  return result
}

it('does not call an asset unknown while the market is busy', async () => {
  server.use(http.get(service + marketPaths.markets, () => new HttpResponse(null, { status: 400 })))
  const page = open()
  await waitFor(() => expect(page.current.price.retry).toBeDefined())
  expect(page.current.asset).toBeDefined()
})

it('has a price and a chart in dollars where the price source lacks the user’s money', async () => {
  const inDollars =
    (answer: object) =>
    ({ request }: { request: Request }) =>
      /(to|vs_currency)=usd/.test(request.url)
        ? HttpResponse.json(answer)
        : new HttpResponse(null, { status: 400 })
  const coin = { id: 'some-coin', ticker: 'some', name: 'Some coin', price: 3 }
  server.use(
    http.get(service + marketPaths.markets, inDollars([coin])),
    http.get(service + priceSourcePaths.chart('some-coin'), inDollars({ prices: [[1, 2]] })),
  )
  const page = open()
  await waitFor(() => expect(page.current.price.chart.values).toEqual([2]))
  const { price, format, retry } = page.current.price
  expect([price && format(price), retry]).toEqual(['$3.00', undefined])
})
