import { expect, test } from 'vitest'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { listStablecoinHoldings, sumUpHoldings } from './stablecoin-holdings.ts'

const token = (network: string, ticker: string, magnitude: number): TokenCurrency => ({
  type: 'TokenCurrency',
  id: `${network}/${ticker}`,
  name: ticker,
  ticker,
  units: [{ name: ticker, code: ticker, magnitude }],
  contractAddress: '0x',
  parentCurrencyId: network,
  tokenType: 'erc20',
})
const stablecoin = (ticker: string, currencyIds: string[] = []) => ({
  id: ticker.toLowerCase(),
  name: ticker,
  ticker,
  currencyIds,
})

// On one network Tether has another ticker, and the list knows no network of the dollar coin.
const known = [stablecoin('USDT', ['celo/USD₮']), stablecoin('usdc'), stablecoin('DAI')]
const held = [
  { currency: token('ethereum', 'USDC', 6), amount: 5e6, countervalue: 500 },
  { currency: token('bsc', 'USDC', 18), amount: 2e18, countervalue: undefined },
  { currency: token('celo', 'USD₮', 6), amount: 1e6, countervalue: 100 },
  { currency: token('ethereum', 'DAI', 18), amount: 0, countervalue: 0 },
  { currency: token('ethereum', 'SHIB', 18), amount: 7e18, countervalue: 900 },
].map(({ countervalue, ...one }) => (countervalue === undefined ? one : { ...one, countervalue }))

test('a stablecoin is one, whatever its networks call and divide it', () => {
  const holdings = listStablecoinHoldings(held, known)
  expect(holdings.map(({ id, amount }) => `${id} ${amount}`)).toEqual([
    'usdc 7000000',
    'usdt 1000000',
  ])
  expect(sumUpHoldings(holdings, 'all')).toMatchObject({ value: 600, unpriced: ['usdc'] })
  expect(sumUpHoldings(holdings, 'usdt')).toMatchObject({ value: 100, unpriced: [] })
  expect(sumUpHoldings(holdings, 'sold')).toMatchObject({ value: 600, chosen: undefined })

  const unpriced = held.map(({ currency, amount }) => ({ currency, amount }))
  expect(sumUpHoldings(listStablecoinHoldings(unpriced, known), 'all').isPriced).toBe(false)
})
