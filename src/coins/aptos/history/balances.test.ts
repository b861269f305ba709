import { afterEach, expect, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { getAptosBalances } from './balances.ts'

afterEach(() => vi.unstubAllGlobals())

test('a token of which somebody has very much is counted to its last unit', async () => {
  setEnv('APTOS_API_ENDPOINT', 'https://aptos.test/node')
  setEnv('APTOS_INDEXER_ENDPOINT', 'https://aptos.test/indexer')
  setEnv('APTOS_ENABLE_TOKENS', true)
  const held = '9007199254740993'
  const row = `{ "asset_type": "0x5::cake::CAKE", "amount": ${held}, "is_frozen": false }`
  const ofIndexer = `{ "data": { "current_fungible_asset_balances": [${row}] } }`
  vi.stubGlobal('fetch', async (url: string) => {
    const answer = url.endsWith('/view') ? `["${held}"]` : ofIndexer
    return new Response(answer, { headers: { 'Content-Type': 'application/json' } })
  })
  const balances = await getAptosBalances(createCoinApiContext('aptos'), '0x7')
  expect(balances[1]?.value).toBe(BigInt(held))
})
