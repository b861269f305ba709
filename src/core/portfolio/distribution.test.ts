import { expect, test } from 'vitest'
import {
  makeTestAccount,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Currency, TokenCurrency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { AssetsData } from '#core/market/assets-data.ts'
import { getDistribution } from './distribution.ts'

const to = findFiatCurrency('USD') as Currency
const [ethereum, base, arc] = ['ethereum', 'base', 'arc'].map(getCryptoCurrencyById) as [
  ReturnType<typeof getCryptoCurrencyById>,
  ReturnType<typeof getCryptoCurrencyById>,
  ReturnType<typeof getCryptoCurrencyById>,
]
const dollarCoin: TokenCurrency = { ...testToken, name: 'USD Coin', ticker: 'USDC' }

test('an asset has its own name and a value, whichever of its networks it is held on', () => {
  const assets = {
    cryptoAssets: {
      'urn:x:ethereum': {
        id: 'urn:x:ethereum',
        name: 'Ethereum',
        ticker: 'ETH',
        assetsIds: { ethereum: ethereum.id, base: base.id },
      },
      // Arc has dollars for its coin.
      'urn:x:usd_coin': {
        id: 'urn:x:usd_coin',
        name: 'USD Coin',
        ticker: 'USDC',
        assetsIds: { base: dollarCoin.id, arc: arc.id },
      },
    },
    cryptoOrTokenCurrencies: Object.fromEntries(
      [ethereum, base, arc, dollarCoin].map(currency => [currency.id, currency]),
    ),
    markets: {},
  } as unknown as AssetsData
  const account = makeTestAccount('0x1', { currency: base, balance: new BigNumber(2e18) })
  const token = makeTestTokenAccount(account, { token: dollarCoin, balance: new BigNumber(5e6) })
  const rates = Object.fromEntries(
    Object.entries({ [base.id]: 2000, [dollarCoin.id]: 1 }).map(([id, price]) => [
      countervaluePairId({ from: id === base.id ? base : dollarCoin, to }),
      { latest: { price, time: Date.now() } },
    ]),
  )
  expect(getDistribution([account, token], rates, to, assets).list).toMatchObject([
    { currency: ethereum, amount: 2e18, countervalue: 400_000 },
    { currency: dollarCoin, amount: 5e6, countervalue: expect.closeTo(500) },
  ])
})
