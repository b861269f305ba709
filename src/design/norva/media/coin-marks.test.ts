import { expect, test } from 'vitest'
import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import { coinMarks } from './coin-marks.ts'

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
