// @vitest-environment jsdom
import { configureStore } from '@reduxjs/toolkit'
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { Unit } from '#core/currencies/currency.ts'
import { setEnv } from '#core/env/env.ts'
import { assetsDataApi, selectInterestRates } from './assets-data.ts'
import { marketApi } from './market-api.ts'
import {
  type AssetsDataAnswer,
  assetsDataPath,
  assetsDataSchema,
  chartSchema,
  marketListSchema,
  marketPaths,
} from './market-protocol.ts'
import { getFirstMetaCurrencyAsset, getTopAssets } from './meta-assets.ts'
import { useAssetsData, useCategoryCurrencyIdsQuery } from './use-asset-categories.ts'
import { useMarketCurrencyData, useMarketList } from './use-market.ts'

const service = 'https://service.test'
const server = setupServer()

beforeAll(() => {
  setEnv('TALISO_COUNTERVALUES_API', service)
  setEnv('ASSETS_DATA_API', service)
  server.listen({ onUnhandledRequest: 'error' })
})
afterAll(() => server.close())

const makeStore = () =>
  configureStore({
    reducer: { marketApi: marketApi.reducer, assetsDataApi: assetsDataApi.reducer },
    middleware: build => build().concat(marketApi.middleware, assetsDataApi.middleware),
  })
let store = makeStore()
const wrapper = ({ children }: { children: ReactNode }) => (
  <Provider store={store}>{children}</Provider>
)
beforeEach(() => {
  store = makeStore()
})
afterEach(cleanup)

test('lists markets page by page', async () => {
  const asked: string[] = []
  server.use(
    http.get(service + marketPaths.markets, ({ request }) => {
      const query = new URL(request.url).searchParams
      asked.push(query.toString())
      const names = { 1: ['a', 'b'], 2: ['c'] }[Number(query.get('page'))] ?? []
      return HttpResponse.json(
        names.map(id => ({
          id,
          ticker: id,
          name: id,
          price: 3,
          maxSupply: null,
          sparkline: [1, 3, 2],
        })),
      )
    }),
  )
  const { result } = renderHook(
    () => useMarketList({ counterCurrency: 'EUR', limit: 2, search: 'x', starred: ['z', 'y'] }),
    { wrapper },
  )
  const ids = () => result.current.data.map(({ id }) => id)
  await waitFor(() => expect(ids()).toEqual(['a', 'b']))
  act(() => result.current.fetchNextPage())
  await waitFor(() => expect(ids()).toEqual(['a', 'b', 'c']))
  expect(result.current.hasNextPage).toBe(false)
  expect(asked).toEqual([
    'to=eur&sort=market-cap-rank&page=1&pageSize=2&ids=y%2Cz',
    'to=eur&sort=market-cap-rank&page=2&pageSize=2&ids=y%2Cz',
  ])
  expect(result.current.data[0]).toMatchObject({
    maxSupply: undefined,
    sparklineIn7d: { path: 'M0,35L50,0L100,17.5', viewBox: '0 0 100 35', isPositive: true },
  })
  act(() => result.current.resetToFirstPage())
  await waitFor(() => expect(ids()).toEqual(['a', 'b']))
  expect(result.current.hasNextPage).toBe(true)
})

const meta = (slug: string) => `urn:crypto:meta-currency:${slug}`

function assetPage(
  slug: string,
  assetsIds: Record<string, string>,
  next?: string,
): AssetsDataAnswer {
  const id = meta(slug)
  const token = (currencyId: string, network: string) => ({
    type: 'TokenCurrency' as const,
    id: currencyId,
    name: slug,
    ticker: slug,
    units: [{ name: slug, code: slug, magnitude: 6 }] as [Unit],
    contractAddress: '0x0',
    parentCurrencyId: network,
    tokenType: 'erc20',
  })
  return {
    cryptoAssets: {
      [id]: { id, ticker: slug === 'ethereum' ? 'eth' : slug, name: slug, assetsIds },
    },
    networks: {},
    cryptoOrTokenCurrencies: Object.fromEntries(
      Object.entries(assetsIds).map(([network, currencyId]) => [
        currencyId,
        currencyId.includes('/')
          ? token(currencyId, network)
          : { type: 'CryptoCurrency' as const, id: currencyId },
      ]),
    ),
    interestRates: { [`${slug}-rate`]: { value: 0.03, type: 'APY' } },
    markets: { [id]: { id: slug } },
    currenciesOrder: { key: 'marketCap', order: 'desc', metaCurrencyIds: [id] },
    pagination: { nextCursor: next },
  }
}

test('one odd entry hides no other', () => {
  const coin = { id: 'a', ticker: 'a', name: 'a', talisoIds: [] }
  const answer = [
    { ...coin, name: null },
    { ...coin, price: 'high', sparkline: [1, null] },
  ]
  expect(marketListSchema.parse(answer)).toEqual([{ ...coin, price: null, sparkline: null }])
  const prices = [
    [1, null],
    [2, 3],
  ]
  expect(chartSchema.parse({ prices })).toEqual({ prices: [[2, 3]] })

  const page = assetPage('usd_coin', { ethereum: 'ethereum/erc20/usd' })
  const tables = [
    'cryptoAssets',
    'networks',
    'cryptoOrTokenCurrencies',
    'interestRates',
    'markets',
  ] as const
  const spoiled = tables.map(name => [name, { ...page[name], odd: { id: null } }])
  const read = assetsDataSchema.parse({ ...page, ...Object.fromEntries(spoiled) })
  expect(read).toEqual(assetsDataSchema.parse(page))
})

test.each([
  ['goes on behind a page with an odd entry', 1, { hasNextPage: true, isError: false }],
  ['fails when the service writes in another form', 10, { isError: true }],
])('a market list %s', async (_, odd, expected) => {
  const names = Array.from({ length: 10 }, (_, index) => (index < odd ? null : `${index}`))
  const coins = names.map((name, index) => ({ id: `${index}`, ticker: 'a', name }))
  server.use(http.get(service + marketPaths.markets, () => HttpResponse.json(coins)))
  const { result } = renderHook(() => useMarketList({ counterCurrency: 'EUR', limit: 10 }), {
    wrapper,
  })
  await waitFor(() => expect(result.current.isPending).toBe(false))
  expect(result.current).toMatchObject(expected)
  expect(result.current.data).toHaveLength(10 - odd)
})

test.each([
  ['the user asks again for', (retry = () => {}) => retry()],
  ['the wallet soon asks again for', () => void vi.advanceTimersByTime(10_000)],
])('%s a market that could not be reached', async (_, askAgain) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  let isDown = true
  server.use(
    http.get(service + marketPaths.markets, () =>
      isDown
        ? new HttpResponse(null, { status: 400 })
        : HttpResponse.json([{ id: 'a', ticker: 'a', name: 'a', price: 3, maxSupply: null }]),
    ),
  )
  const { result } = renderHook(() => useMarketCurrencyData({ id: 'a', counterCurrency: 'EUR' }), {
    wrapper,
  })
  await waitFor(() => expect(result.current.retry).toBeTruthy())
  isDown = false
  act(() => askAgain(result.current.retry))
  await waitFor(() => expect(result.current.data?.price).toBe(3))
  expect(result.current.retry).toBeUndefined()
  vi.useRealTimers()
})

test('shows no figures of another coin while the market is silent about this one', async () => {
  server.use(
    http.get(service + marketPaths.markets, ({ request }) =>
      request.url.includes('known')
        ? HttpResponse.json([{ id: 'known', ticker: 'a', name: 'a', price: 3, maxSupply: null }])
        : new HttpResponse(null, { status: 400 }),
    ),
  )
  const { result, rerender } = renderHook(
    ({ id }) => ({
      coin: useMarketCurrencyData({ id, counterCurrency: 'EUR' }),
      list: useMarketList({ counterCurrency: 'EUR', search: id }),
    }),
    { wrapper, initialProps: { id: 'known' } },
  )
  await waitFor(() => expect(result.current.coin.data?.price).toBe(3))
  await waitFor(() => expect(result.current.list.data).toHaveLength(1))
  rerender({ id: 'other' })
  expect(result.current).toMatchObject({ coin: { data: undefined, isLoading: true } })
  await waitFor(() => expect(result.current.coin.retry).toBeTruthy())
  expect(result.current.coin.data).toBeUndefined()
  expect(result.current.list.data).toEqual([])
})

test('joins the pages of assets and knows the currency that stands for each', async () => {
  const ether = { arbitrum: 'arbitrum', ethereum: 'ethereum', unknown: 'no_such_coin' }
  const dollars = { ethereum: 'ethereum/erc20/usd', polygon: 'polygon/erc20/usd' }
  server.use(
    http.get(service + assetsDataPath, ({ request }) =>
      HttpResponse.json(
        new URL(request.url).searchParams.get('cursor') === 'two'
          ? assetPage('usd_coin', dollars)
          : assetPage('ethereum', ether, 'two'),
      ),
    ),
  )
  const app = { product: 'zvk', version: '1.0.0' }
  const { result } = renderHook(() => useAssetsData(app), { wrapper })
  await waitFor(() => expect(result.current.data).toBeDefined())
  act(() => result.current.loadNext())
  await waitFor(() => expect(result.current.data?.currenciesOrder.metaCurrencyIds).toHaveLength(2))

  const data = result.current.data
  if (!data) throw new Error('no data')
  expect(getFirstMetaCurrencyAsset(data)?.id).toBe('ethereum')
  expect(data.markets['polygon/erc20/usd']?.id).toBe('usd_coin')
  expect(getTopAssets(data, 5)).toMatchObject([
    { id: meta('ethereum'), navigationId: 'ethereum', talisoId: 'ethereum' },
    { id: meta('usd_coin'), navigationId: 'usd-coin', talisoId: 'ethereum/erc20/usd' },
  ])
  expect(Object.keys(selectInterestRates(store.getState()))).toEqual([
    'ethereum-rate',
    'usd_coin-rate',
  ])

  const category = renderHook(
    () => useCategoryCurrencyIdsQuery({ ...app, category: 'stablecoins' }),
    { wrapper },
  )
  await waitFor(() =>
    expect(category.result.current.data).toEqual([
      ...Object.values(ether),
      ...Object.values(dollars),
    ]),
  )
})
