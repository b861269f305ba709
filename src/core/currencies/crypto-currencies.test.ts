import type { Chain } from 'viem'
import * as viemChains from 'viem/chains'
import { expect, test } from 'vitest'
import {
  cryptoCurrenciesById,
  findCryptoCurrencyById,
  getCryptoCurrencyById,
  listCryptoCurrencies,
} from './crypto-currencies.ts'
import { getCurrencyColor } from './currency.ts'

const all = listCryptoCurrencies(true)

test('every currency has an id of its own', () => {
  expect(Object.keys(cryptoCurrenciesById)).toHaveLength(all.length)
})

/** Coin types and symbols, copied from the SLIP-44 registry. */
const slip44 = new Map(
  `0 BTC, 2 LTC, 3 DOGE, 5 DASH, 20 DGB, 42 DCR, 60 ETH, 61 ETC, 74 ICX, 101 GAME, 118 ATOM,
  121 ZEN, 133 ZEC, 136 XZC, 141 KMD, 144 XRP, 145 BCH, 147 ZCL, 148 XLM, 156 BTG, 183 BTCP,
  195 TRX, 223 ICP, 283 ALGO, 354 DOT, 394 CRO, 397 NEAR, 400 NIX, 461 FIL, 501 SOL, 506 CSPR,
  508 EGLD, 529 SCRT, 607 TON, 637 APTOS, 683 ALEO, 714 BNB, 784 SUI, 818 VET, 852 DSM, 919 CCD,
  990 CORE, 1200 GNK, 1729 XTZ, 1815 ADA, 2301 QTUM, 3030 HBAR, 5757 STX, 6767 CC, 12586 MINA,
  52752 CELO, 111111 KAS`
    .split(',')
    .map(row => row.trim().split(' ') as [string, string]),
)

test('coin types are those of SLIP-44', () => {
  const renamed: Record<string, string> = { FIRO: 'XZC', APT: 'APTOS', COREUM: 'CORE' }
  const borrowedKeys = [60, 118]
  for (const { id, ticker, coinType } of listCryptoCurrencies()) {
    if (borrowedKeys.includes(coinType) && !['ethereum', 'cosmos'].includes(id)) continue
    expect([id, slip44.get(String(coinType))]).toEqual([id, renamed[ticker] ?? ticker])
  }
})

test('chains that borrow the keys of another coin are known ones', () => {
  const borrowers = listCryptoCurrencies()
    .filter(({ family, coinType }) => coinType === 60 && family !== 'evm')
    .map(({ id }) => id)
  expect(borrowers.sort()).toEqual(['hypercore', 'injective'])
})

test('EVM chains agree with the public chain list', () => {
  // Some chains stand there twice: under their present name first.
  const chains: Chain[] = Object.values(viemChains).toReversed()
  const known = new Map(chains.map(chain => [chain.id, chain]))
  const evm = all.filter(({ ethereumLikeInfo }) => ethereumLikeInfo)
  expect(evm.length).toBeGreaterThan(20)
  for (const { id, ticker, units, ethereumLikeInfo, explorerViews } of evm) {
    const chain = known.get(ethereumLikeInfo?.chainId ?? 0)
    expect([id, chain?.nativeCurrency.symbol, chain?.nativeCurrency.decimals]).toEqual([
      id,
      ticker,
      units[0]?.magnitude,
    ])
    const site = chain?.blockExplorers?.default.url.replace(/\/$/, '')
    expect(explorerViews[0]?.tx).toBe(`${site}/tx/$hash`)
  }
})

test('a renamed chain is found under its old id, an unknown one is not', () => {
  expect(getCryptoCurrencyById('elrond').id).toBe('multiversx')
  expect(findCryptoCurrencyById('constructor')).toBeUndefined()
  expect(() => getCryptoCurrencyById('nowhere')).toThrow('currency with id "nowhere" not found')
})

test('a token has the colour of its chain', () => {
  const token = { type: 'TokenCurrency', parentCurrencyId: 'bitcoin' } as never
  expect(getCurrencyColor(token)).toBe('#f7931a')
})
