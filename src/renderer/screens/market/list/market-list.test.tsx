// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import {
  act,
  cleanup,
  fireEvent,
  render,
  renderHook,
  screen,
  waitFor,
} from '@testing-library/react'
import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { marketPaths, priceSourcePaths } from '#core/market/market-protocol.ts'
import { setNetworkConfig } from '#core/network/network.ts'
import { isPaused, tryPausedServices } from '#core/network/service-pauses.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { setMarketOptions, storedMarket } from '../market.slice.ts'
import { toggleOrder } from './sorting.ts'
import { MarketListTable } from './table/market-list-table.tsx'
import { useMarketListPage } from './use-market-list-page.ts'

const service = 'https://service.test'
const server = setupServer(
  http.get(service + priceSourcePaths.counterCurrencies, () => HttpResponse.json(['usd', 'chf'])),
)
let asked: URLSearchParams[] = []

beforeAll(() => {
  setEnv('TALISO_COUNTERVALUES_API', service)
  setEnv('COINGECKO_API_URL', service)
  setNetworkConfig({ pausesServices: true })
  server.listen({ onUnhandledRequest: 'error' })
})
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
  tryPausedServices()
  asked = []
})
afterAll(() => {
  server.close()
  setNetworkConfig({ pausesServices: false })
})

/** For one page alone, the others keep their answer. */
function answer(ids: string[] | 'failure', page?: string) {
  server.use(
    http.get(service + marketPaths.markets, ({ request }) => {
      const query = new URL(request.url).searchParams
      if (page && query.get('page') !== page) return undefined
      asked.push(query)
      if (ids === 'failure') return new HttpResponse(null, { status: 500 })
      return HttpResponse.json(ids.map(id => ({ id, ticker: id, name: id })))
    }),
  )
}

function makeWrapper() {
  const store = createStore()
  return ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <SceneSurroundings scheme="light">{children}</SceneSurroundings>
    </Provider>
  )
}

const open = () => renderHook(useMarketListPage, { wrapper: makeWrapper() }).result

const idsOf = ({ entries }: ReturnType<typeof useMarketListPage>) => entries.map(({ id }) => id)

it('never shows the rows of one list under the name of another', async () => {
  answer(['bitcoin'])
  const page = open()
  await waitFor(() => expect(page.current.showSkeleton).toBe(false))
  expect(idsOf(page.current)).toEqual(['bitcoin'])

  answer('failure')
  act(() => page.current.setCategory('stocks'))
  expect(page.current.showSkeleton).toBe(true)
  await waitFor(() => expect(page.current.hasFailed).toBe(true))
  expect(page.current.showSkeleton).toBe(true)

  answer(['apple-share'])
  act(() => page.current.retry())
  expect(isPaused(service + marketPaths.markets)).toBe(false)
  await waitFor(() => expect(page.current.showSkeleton).toBe(false))
  expect(idsOf(page.current)).toEqual(['apple-share'])
  expect(asked.at(-1)?.get('categories')).toBe('stocks')
})

it('keeps its rows when they cannot be refreshed', async () => {
  answer(['bitcoin'])
  const page = open()
  await waitFor(() => expect(page.current.showSkeleton).toBe(false))
  answer('failure')
  act(() => page.current.retry())
  await waitFor(() => expect(page.current.hasFailed).toBe(true))
  expect(page.current.showSkeleton).toBe(false)
  expect(idsOf(page.current)).toEqual(['bitcoin'])
})

function Table() {
  const page = useMarketListPage()
  return (
    <div id="page-scroller">
      <MarketListTable page={page} />
      {page.hasFailed && (
        <button type="button" onClick={page.retry}>
          Try again
        </button>
      )}
    </div>
  )
}

it('goes on after a page that has failed', async () => {
  vi.spyOn(Element.prototype, 'clientHeight', 'get').mockReturnValue(9000)
  answer(Array.from({ length: 50 }, (_, index) => `coin ${index}`))
  answer('failure', '2')
  render(<Table />, { wrapper: makeWrapper() })
  const tryAgain = await screen.findByText('Try again')
  answer(['the last coin'], '2')
  fireEvent.click(tryAgain)
  expect(await screen.findByText('the last coin')).toBeTruthy()
})

it('lists the favourites, and drops a coin that is none any more at once', async () => {
  answer(['bitcoin', 'solana'])
  const page = open()
  act(() => page.current.setCategory('favorites'))
  expect(page.current.emptyState).toBe('favorites')
  act(() => page.current.toggleStar('solana', false))
  act(() => page.current.toggleStar('bitcoin', false))
  await waitFor(() => expect(idsOf(page.current)).toEqual(['bitcoin', 'solana']))
  expect(asked.at(-1)?.get('ids')).toBe('bitcoin,solana')
  act(() => page.current.toggleStar('solana', true))
  expect(idsOf(page.current)).toEqual(['bitcoin'])
  expect(page.current.showSkeleton).toBe(false)
})

it('asks in dollars for a currency that the price source lacks', async () => {
  answer([])
  const page = open()
  act(() => page.current.refresh({ counterCurrency: 'EUR' }))
  await waitFor(() => expect(page.current.supportedCounterCurrencies).toBeDefined())
  expect(page.current.counterCurrency).toBe('usd')
  act(() => page.current.refresh({ counterCurrency: 'CHF' }))
  expect(page.current.counterCurrency).toBe('chf')
  await waitFor(() => expect(asked.at(-1)?.get('to')).toBe('chf'))
})

it.each([
  ['marketCap', 'desc', 'asc'],
  ['marketCap', 'volume-asc', 'desc'],
  ['change', 'topLosers', 'topGainers'],
  ['volume', 'volume-desc', 'volume-asc'],
] as const)('a click on %s in the order "%s" gives "%s"', (column, order, next) => {
  expect(toggleOrder(column, order)).toBe(next)
})

it('keeps on the disk how the list was sorted, and not what was looked for', () => {
  const { dispatch, getState } = createStore()
  dispatch(setMarketOptions({ range: '7d', search: '0x52908400098527886E0F7030069857D2E4169EE7' }))
  const stored = JSON.stringify(storedMarket.select(getState()))
  expect(stored).toContain('7d')
  expect(stored).not.toContain('0x5290')
})
