// @vitest-environment jsdom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterAll, afterEach, beforeAll, expect, it } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { marketPaths, priceSourcePaths } from '#core/market/market-protocol.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { toggleOrder } from './sorting.ts'
import { useMarketListPage } from './use-market-list-page.ts'

const service = 'https://service.test'
const server = setupServer(
  http.get(service + priceSourcePaths.counterCurrencies, () => HttpResponse.json(['usd', 'chf'])),
)
let asked: URLSearchParams[] = []

beforeAll(() => {
  setEnv('TALISO_COUNTERVALUES_API', service)
  setEnv('COINGECKO_API_URL', service)
  server.listen({ onUnhandledRequest: 'error' })
})
afterEach(() => {
  cleanup()
  asked = []
})
afterAll(() => server.close())

function answer(ids: string[] | 'failure') {
  server.use(
    http.get(service + marketPaths.markets, ({ request }) => {
      asked.push(new URL(request.url).searchParams)
      if (ids === 'failure') return new HttpResponse(null, { status: 500 })
      return HttpResponse.json(ids.map(id => ({ id, ticker: id, name: id })))
    }),
  )
}

function open() {
  const store = createStore()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <MemoryRouter>{children}</MemoryRouter>
    </Provider>
  )
  return renderHook(useMarketListPage, { wrapper }).result
}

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
