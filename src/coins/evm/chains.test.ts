import * as publicChains from 'viem/chains'
import { expect, test } from 'vitest'
import { evmCurrencies } from '#core/currencies/chains/evm.ts'
import { OPTIMISM_STACK } from './chain-ids.ts'
import { configDefaults, currencyIds } from './chains.ts'

const listed = Object.values(publicChains) as publicChains.Chain[]

test('every EVM currency has both rows, and they say what the public list says', () => {
  const own = evmCurrencies.filter(({ family }) => family === 'evm')
  expect(currencyIds.toSorted()).toEqual(own.map(({ id }) => id).toSorted())

  for (const { id, name, ticker, units } of own) {
    const { chainId, multicall } = configDefaults[`config_currency_${id}`] ?? {}
    const known = listed.find(chain => chain.id === chainId)
    expect(known?.nativeCurrency, name).toMatchObject({
      symbol: ticker,
      decimals: units[0]?.magnitude,
    })
    if (multicall)
      expect(known?.contracts?.multicall3).toMatchObject({
        address: expect.stringMatching(new RegExp(multicall, 'i')),
      })
  }
})

test('the rollups that are asked for a fee on data have the contract that tells it', () => {
  for (const id of OPTIMISM_STACK) {
    const known = listed.find(chain => chain.id === id && chain.contracts?.gasPriceOracle)
    expect(known?.contracts?.gasPriceOracle, String(id)).toMatchObject({
      address: '0x420000000000000000000000000000000000000F',
    })
  }
})
