import { configureStore } from '@reduxjs/toolkit'
import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { testToken } from '#core/accounts/account-fixtures.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { calApi } from '#core/crypto-assets/tokens-api.ts'
import { setEnv } from '#core/env/env.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { isCurrencyOfApp, listAppCurrencies, narrowPatterns } from './app-currencies.ts'

const SERVICE = 'https://cal.test'

/** Two pages of one token each. */
const server = setupServer(
  http.get(`${SERVICE}/v1/tokens`, ({ request }) => {
    const query = new URL(request.url).searchParams
    const family = query.get('network_family')
    if (family === 'broken') return new HttpResponse(null, { status: 400 })
    const page = query.get('cursor') ?? '1'
    const token = {
      id: `ethereum/erc20/${family}_${page}`,
      name: page,
      ticker: page,
      network: 'ethereum',
      contract_address: '0x',
      units: [{ name: page, code: page, magnitude: 1 }],
    }
    const headers = page === '1' ? { 'X-Taliso-Next': '2' } : undefined
    return HttpResponse.json([token], { headers })
  }),
)
const store = configureStore({
  reducer: { [calApi.reducerPath]: calApi.reducer },
  middleware: defaults => defaults().concat(calApi.middleware),
})

beforeAll(() => {
  setEnv('CAL_SERVICE_URL', SERVICE)
  server.listen({ onUnhandledRequest: 'error' })
  const load = async () => ({}) as never
  const module: CoinModuleDescriptor = {
    family: 'evm',
    currencyIds: ['ethereum', 'polygon'],
    loadTransaction: load,
    loadSetup: load,
  }
  registerCoinModules([module, { ...module, family: 'bitcoin', currencyIds: ['bitcoin'] }])
  setCryptoAssetsStore({
    async findTokenById(id) {
      if (id === 'ethereum/erc20/lost') throw new Error('no answer')
      return id === testToken.id ? testToken : undefined
    },
    findTokenByAddressInCurrency: async () => undefined,
    getTokensSyncHash: async () => '',
  })
})
afterAll(() => server.close())

test.each([
  ['*', undefined, ['**']],
  ['*', ['ethereum/**', 'bitcoin'], ['ethereum/**', 'bitcoin']],
  [['bitcoin', 'ethereum/**'], undefined, ['bitcoin', 'ethereum/**']],
  [['bitcoin', 'ethereum/**'], ['ripple', 'ethereum/erc20/a', 'ethereumx/b'], ['ethereum/erc20/a']],
  [['bitcoin'], ['**', 'bitcoin/**'], []],
] as const)('of %j, %j leaves %j', (currencies, asked, expected) => {
  const manifest = { currencies: currencies === '*' ? currencies : [...currencies] }
  expect(narrowPatterns(manifest, asked && [...asked])).toEqual(expected)
})

test.each([
  ['bitcoin', true],
  ['ethereum', true],
  ['ethereum/erc20/a', true],
  ['ethereum_classic', false],
  ['constructor', false],
])('%s of bitcoin and all of ethereum: %j', (id, expected) => {
  expect(isCurrencyOfApp({ currencies: ['bitcoin', 'ethereum/**'] }, id)).toBe(expected)
})

test.each([
  [
    ['bitcoin', testToken.id, 'ethereum/erc20/lost'],
    ['bitcoin', testToken.id],
  ],
  [['ethereum/**'], ['ethereum', 'ethereum/erc20/ethereum_1', 'ethereum/erc20/ethereum_2']],
  [
    ['**'],
    [
      'bitcoin',
      'ethereum',
      'polygon',
      'ethereum/erc20/bitcoin_1',
      'ethereum/erc20/bitcoin_2',
      'ethereum/erc20/evm_1',
      'ethereum/erc20/evm_2',
    ],
  ],
])('%j stand for %j', async (patterns, expected) => {
  const currencies = await listAppCurrencies(patterns, { dispatch: store.dispatch })
  expect(currencies.map(({ id }) => id)).toEqual(expected)
})

test('a list of tokens that cannot be read is no short list', async () => {
  const reading = listAppCurrencies(['broken/**'], { dispatch: store.dispatch })
  await expect(reading).rejects.toThrow('tokens cannot be read')
})
