import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getEnv, setEnv } from '#core/env/env.ts'
import { assetsDataSchema, marketListSchema, marketPaths } from '#core/market/market-protocol.ts'
import { setStandIn } from '#core/network/fetch-anywhere.ts'
import { network } from '#core/network/network.ts'
import { sampleCardTokens } from '#packages/pay/card-api/samples/sample-session.ts'
import { listen } from '#sandbox/http/listen.ts'
import { resetMockState, setMockStateValue } from './card-state.ts'
import {
  addMockTransaction,
  addMultiSourceMockTransaction,
  getMockTransactions,
  resetMockTransactions,
} from './card-transactions.ts'
import { fundMockWallet, resetMockWallets, setWalletReorderEnabled } from './card-wallets.ts'
import { buildMockAssetsData } from './mock-assets-data.ts'
import { startWorker } from './start-worker.ts'

const addresses = [
  'TALISO_COUNTERVALUES_API',
  'CARD_BAANX_API_URL',
  'CARD_OAUTH_REDIRECT_URI',
] as const

let issuer: Awaited<ReturnType<typeof listen>>
beforeEach(async () => {
  issuer = await listen(() => Response.json('the issuer'))
  setEnv('TALISO_COUNTERVALUES_API', 'https://prices.test')
  startWorker()
})
afterEach(async () => {
  setStandIn(undefined)
  for (const name of addresses) setEnv(name, '')
  resetMockState()
  resetMockTransactions()
  resetMockWallets()
  await issuer.stop()
})

const { accessToken } = sampleCardTokens
async function ask(path: string, token = accessToken, rest: object = {}) {
  const url = `http://127.0.0.1:${issuer.port}${path}`
  const headers = { authorization: `Bearer ${token}` }
  return (await network({ url, headers, ...rest })).data
}

test('the made-up session gets the samples, and a real one its issuer', async () => {
  expect(await ask('/v1/user')).toMatchObject({ verificationState: 'VERIFIED' })
  const pages = await Promise.all(
    ['', '?page=1', '?page=2', '?page=-1'].map(query => ask(`/v1/card/transactions${query}`)),
  )
  expect(pages.map(page => page.length)).toEqual([6, 2, 0, 6])
  expect(await ask('/v1/wallet/internal')).toMatchObject(Array(3).fill({ balance: '0.00' }))
  const { imageUrl } = await ask('/v1/card/details/token', accessToken, { method: 'POST' })
  const picture = await network<Uint8Array>({ url: imageUrl, asBytes: true })
  expect(new TextDecoder().decode(picture.data)).toContain('MOCK CARD')
  await expect(ask('/v1/card/freeze', accessToken, { method: 'POST' })).rejects.toMatchObject({
    status: 501,
    message: '/v1/card/freeze is not mocked',
  })

  expect(await ask('/v1/user', 'real')).toBe('the issuer')
  setMockStateValue('hasCard', false)
  await expect(ask('/v1/card/status', 'real')).rejects.toMatchObject({ status: 404 })
  setMockStateValue('hasCard', undefined)
  expect(await ask('/v1/card/status', 'real')).toBe('the issuer')
})

test('payments are added in front, each with an id of its own', () => {
  for (const currency of ['doge', 'btc', 'eth']) addMockTransaction(currency)
  addMultiSourceMockTransaction()
  const added = getMockTransactions()?.map(({ id, status, fundingSources }) => [
    id.replace(/\d+$/, ''),
    status,
    fundingSources.length,
  ])
  expect(added).toEqual([
    ['devtool-multi-', 'REVERTED', 3],
    ['devtool-eth-', 'REVERTED', 1],
    ['devtool-btc-', 'PENDING', 1],
  ])
})

test('one coin is funded, and the order changes only as a whole', async () => {
  fundMockWallet('btc')
  const wallets: { balance: string; id: string }[] = await ask('/v1/wallet/internal', 'real')
  expect(wallets.map(({ balance }) => balance)).toEqual(['0.00', '0.00432100', '0.00'])

  setWalletReorderEnabled(true)
  const path = '/v1/wallet/internal/card_linked'
  const order = wallets.map(({ id }, place) => ({ addressId: id, priority: 9 - place }))
  const save = (wallets: object[]) =>
    ask(`${path}/priority`, 'real', { method: 'PUT', data: { wallets } })
  expect(await save(order.slice(1))).toEqual({ success: false })
  expect(await save(order)).toEqual({ success: true })
  const linked: { id: string }[] = await ask(path)
  expect(linked.map(({ id }) => id)).toEqual(wallets.map(({ id }) => id).reverse())
})

test('prices are in dollars, and others are reported', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const spot = (to: string) =>
    network({ url: 'https://prices.test/v3/spot/simple', params: { to, froms: 'bitcoin,foo' } })
  expect((await spot('usd')).data).toEqual({ bitcoin: 43000, foo: 1 })
  await expect(spot('EUR')).rejects.toMatchObject({ status: 404 })
  expect(warn).toHaveBeenCalledOnce()
  warn.mockRestore()
})

test('where no service is set, there is one market', async () => {
  setEnv('TALISO_COUNTERVALUES_API', '')
  startWorker()
  const { data } = await network({ url: getEnv('TALISO_COUNTERVALUES_API') + marketPaths.markets })
  expect(marketListSchema.parse(data)).toMatchObject([{ id: 'bitcoin', marketCapRank: 1 }])
})

test('assets are described as their service does it', () => {
  const token = { tokenType: 'erc20', contractAddress: '0xa0', magnitude: 6 }
  const usdc = { ticker: 'USDC', slug: 'usd__coin', token: { ...token, network: 'ethereum' } }
  const answer = buildMockAssetsData([
    { ticker: 'BTC', market: { talisoIds: ['bitcoin'], price: 43000 } },
    usdc,
  ])
  expect(assetsDataSchema.parse(answer)).toEqual(answer)
  expect(answer).toMatchObject({
    cryptoAssets: {
      'urn:crypto:meta-currency:btc': { assetsIds: {} },
      'urn:crypto:meta-currency:usd__coin': {
        assetsIds: { ethereum: 'ethereum/erc20/usd__coin' },
      },
    },
    networks: { ethereum: { name: 'Ethereum' } },
    markets: { 'urn:crypto:meta-currency:btc': { price: 43000 } },
  })
  const lost = { ticker: 'X', token: { ...token, network: '' } }
  expect(() => buildMockAssetsData([lost])).toThrow()
})
