import type { Hex } from 'viem'
import { expect, test } from 'vitest'
// Encoded by the router's own kit, @uniswap/universal-router-sdk 5.13.1.
import calls from './router-calls.fixture.json' with { type: 'json' }
import { readRouterTokens } from './router-calls.ts'

const weth = '0xc02aaa39b223fe8d0a0e5c4f27ead9083c756cc2'
const usdc = '0xa0b86991c6218b36c1d19d4a2e9eb0ce3606eb48'
const dai = '0x6b175474e89094c44da98b954eedeac495271d0f'

test.each<[keyof typeof calls, string[] | undefined]>([
  ['wrapSwapSweep', [weth, usdc, dai]],
  ['twoSwaps', [weth, usdc, dai]],
  ['mixedPools', undefined],
  ['brokenChain', undefined],
  ['unknownCommand', undefined],
])('%s', (name, tokens) => {
  expect(readRouterTokens(calls[name] as Hex, 1)).toEqual(tokens)
})
