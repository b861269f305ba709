import { afterEach, expect, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { getAptosBalances } from './balances.ts'

afterEach(() => vi.unstubAllGlobals())

test('a token is counted to its last unit, and one that does not tell keeps its balance', async () => {
  setEnv('APTOS_API_ENDPOINT', 'https://aptos.test/node')
  setEnv('APTOS_INDEXER_ENDPOINT', 'https://aptos.test/indexer')
  setEnv('APTOS_ENABLE_TOKENS', true)
  const held = '9007199254740993'
  const rows = [
    `{ "asset_type": "0x5::cake::CAKE", "amount": ${held}, "is_frozen": false }`,
    '{ "asset_type": "0x5::pie::PIE", "amount": null }',
  ]
  const ofIndexer = `{ "data": { "current_fungible_asset_balances": [${rows}] } }`
  vi.stubGlobal('fetch', async (url: string, { body }: { body: string }) => {
    const answer = url.endsWith('/view') ? `["${held}"]` : ofIndexer
    const status = body.includes('PIE') ? 400 : 200
    return new Response(answer, { status, headers: { 'Content-Type': 'application/json' } })
  })
  const [, cake, pie] = await getAptosBalances(createCoinApiContext('aptos'), '0x7')
  expect(cake?.value).toBe(BigInt(held))
  expect(pie).toMatchObject({ isUntold: true })
})
