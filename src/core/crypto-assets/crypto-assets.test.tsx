// @vitest-environment jsdom
import { configureStore } from '@reduxjs/toolkit'
import { act, renderHook, waitFor } from '@testing-library/react'
import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import type { PropsWithChildren } from 'react'
import { Provider } from 'react-redux'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { setEnv } from '#core/env/env.ts'
import { groupAssetsByParentCurrency } from './assets-by-network.ts'
import { setCryptoAssetsStore } from './crypto-assets-store.ts'
import { calServiceClient } from './signed-descriptors.ts'
import { toTokenCurrency } from './token-record.ts'
import { calApi } from './tokens-api.ts'
import { computeTokensSyncHash } from './tokens-sync-hash.ts'
import { usePaginatedTokens } from './use-paginated-tokens.ts'

const SERVICE = 'https://cal.test'

const tokens = ['usd_coin', 'dai', 'weth'].map(name => ({
  id: `ethereum/erc20/${name}`,
  name,
  ticker: name.toUpperCase(),
  network: 'ethereum',
  contract_address: `0x${name}`,
  token_identifier: name === 'weth' ? 'W' : null,
  units: [{ name, code: name.toUpperCase(), magnitude: 18 }] as [Unit],
}))

/** Serves the tokens two at a time, as the service pages them. */
const server = setupServer(
  http.get(`${SERVICE}/v1/tokens`, ({ request }) => {
    const query = new URL(request.url).searchParams
    if (query.get('network') === 'closed') return new HttpResponse(null, { status: 403 })
    const id = query.get('id')
    if (id === 'endless') {
      const units = [{ name: 'Endless', code: 'END', magnitude: 1e6 }]
      return HttpResponse.json([{ ...tokens[0], id, units }])
    }
    if (query.get('network_family') === 'damaged')
      return HttpResponse.json([{ ...tokens[0], units: [] }, tokens[1]])
    if (id) return HttpResponse.json(tokens.filter(token => token.id === id))
    const start = Number(query.get('cursor') ?? 0)
    const end = start + Number(query.get('limit'))
    const headers = end < tokens.length ? { 'X-Taliso-Next': String(end) } : undefined
    return HttpResponse.json(tokens.slice(start, end), { headers })
  }),
  http.get(`${SERVICE}/v1/certificates`, ({ request }) => {
    const isKnown = new URL(request.url).searchParams.get('target_device') === 'tavro'
    const descriptor = { data: '0101', signatures: { prod: 'aa', test: 'bb' } }
    return HttpResponse.json(isKnown ? [{ descriptor }] : [])
  }),
)

beforeAll(() => {
  setEnv('CAL_SERVICE_URL', SERVICE)
  server.listen({ onUnhandledRequest: 'error' })
})
afterAll(() => server.close())

const makeStore = () =>
  configureStore({
    reducer: { [calApi.reducerPath]: calApi.reducer },
    middleware: defaults => defaults().concat(calApi.middleware),
  })

let store = makeStore()
beforeEach(() => {
  store = makeStore()
})

test('tokens arrive page by page until none is left', async () => {
  const wrapper = ({ children }: PropsWithChildren) => <Provider store={store}>{children}</Provider>
  const { result } = renderHook(
    () => usePaginatedTokens({ networkFamily: 'ethereum', pageSize: 2 }),
    { wrapper },
  )
  await waitFor(() => expect(result.current.data?.tokens).toHaveLength(2))
  act(() => void result.current.loadNext?.())
  await waitFor(() => expect(result.current.data?.tokens).toHaveLength(3))
  expect(result.current.loadNext).toBeUndefined()
  expect(result.current.data?.tokens[2]).toMatchObject({
    type: 'TokenCurrency',
    tokenType: 'erc20',
    tokenIdentifier: 'W',
    parentCurrencyId: 'ethereum',
  })
})

test('an unknown token is an empty answer, a refusal an error with its status', async () => {
  const { findTokenById, findTokenByAddressInCurrency } = calApi.endpoints
  const unknown = await store.dispatch(findTokenById.initiate({ id: 'ethereum/erc20/none' }))
  expect(unknown).toMatchObject({ data: null, isSuccess: true })
  const address = { contract_address: '0x', network: 'closed' }
  const refused = await store.dispatch(findTokenByAddressInCurrency.initiate(address))
  expect(refused.error).toMatchObject({ status: 403 })
})

test('a token with so many decimals that amounts would freeze the page is refused', async () => {
  const { findTokenById } = calApi.endpoints
  const { error } = await store.dispatch(findTokenById.initiate({ id: 'endless' }))
  expect(error).toMatchObject({ status: 'CUSTOM_ERROR' })
})

test('a damaged record does not take the others with it', async () => {
  const { getTokensData } = calApi.endpoints
  const { data } = await store.dispatch(getTokensData.initiate({ networkFamily: 'damaged' }))
  expect(data?.pages[0]?.tokens).toMatchObject([{ name: 'dai' }])
})

test('a certificate comes with the signature that was asked for, or not at all', async () => {
  const { getCertificate } = calServiceClient
  expect(await getCertificate('tavro', 'trusted_name')).toEqual({
    descriptor: '0101',
    signature: 'aa',
  })
  const forTests = await getCertificate('tavro', 'coin_meta', 'latest', { signatureKind: 'test' })
  expect(forTests.signature).toBe('bb')
  await expect(getCertificate('mirel', 'trusted_name')).rejects.toThrow('Empty result')
})

test('the store groups tokens and gives their accounts a hash', async () => {
  setCryptoAssetsStore({
    findTokenById: async id => {
      const record = tokens.find(token => token.id === id)
      if (!record) throw new Error('the service is down')
      return toTokenCurrency(record)
    },
    findTokenByAddressInCurrency: async () => undefined,
    getTokensSyncHash: async currencyId => `list of ${currencyId}`,
  })

  const ids = ['ethereum/erc20/dai', 'bitcoin', 'lost/erc20/one', 'ethereum']
  const groups = await groupAssetsByParentCurrency(ids)
  expect(
    groups.map(({ parentCurrency, assets }) => [parentCurrency.id, assets.map(({ id }) => id)]),
  ).toEqual([
    ['ethereum', ['ethereum/erc20/dai', 'ethereum']],
    ['bitcoin', ['bitcoin']],
  ])

  const ethereum = getCryptoCurrencyById('ethereum')
  const hash = await computeTokensSyncHash(ethereum, ['a', 'b'])
  expect(hash).toMatch(/^0x[0-9a-f]+$/)
  expect(await computeTokensSyncHash(ethereum, ['b', 'a'])).toBe(hash)
  expect(await computeTokensSyncHash(ethereum, ['a'])).not.toBe(hash)
})
