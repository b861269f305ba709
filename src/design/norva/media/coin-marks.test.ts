import { expect, test } from 'vitest'
import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import { coinMarks } from './coin-marks.ts'

test('a token has the mark of its id, which no other with its ticker gets', () => {
  const [dollar, elsewhere, other] = [
    'ethereum/erc20/usd__coin',
    'arbitrum/erc20/usd_coin',
    'ethereum/erc20/usdc',
  ].map(id => coinMarks.get(id))
  expect(dollar).toContain('svg')
  expect(elsewhere).toBe(dollar)
  expect(other).toBeUndefined()
})

test('coins have marks of their own, and what only shares their ticker has none', () => {
  const forks = ['bitcoin', 'bitcoin_cash', 'bitcoin_gold'].map(id => coinMarks.get(id))
  expect(new Set(forks).size).toBe(3)
  expect(forks).not.toContain(undefined)

  const without = listCryptoCurrencies(true).filter(({ id }) => !coinMarks.has(id))
  expect(without.map(({ id }) => id)).toContain('bitcoin_testnet')
  expect(
    without
      .filter(({ isTestnetFor }) => !isTestnetFor)
      .map(({ id }) => id)
      .sort(),
  ).toEqual([
    'babylon',
    'canton_network',
    'core',
    'coreum',
    'gonka',
    'hypercore',
    'nix',
    'nyx',
    'somnia',
    'xion',
    'zclassic',
    'zero_gravity',
  ])
})
