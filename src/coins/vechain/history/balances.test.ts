import { expect, test, vi } from 'vitest'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { vtho, vthoAsset } from '../vtho.ts'
import { getBalances } from './balances.ts'

const context = {
  config: async () => ({ node: { url: 'http://node.test' } }),
} as unknown as CoinApiContext
const [good, broken, gone, last] = [1, 2, 3, 4].map(end => `0x${String(end).padStart(40, '0')}`)
const told = new Map([
  [good, { data: '0x7', reverted: false }],
  [broken, { data: '0x', reverted: true }],
  [gone, { data: '0x', reverted: false }],
  [last, { data: '0x9', reverted: false }],
])

/** As nodes do, it tries no clause behind one that breaks off. */
function answer(clauses: { to: string }[]) {
  const answers = clauses.map(({ to }) => told.get(to))
  const end = answers.findIndex(one => one?.reverted)
  return end < 0 ? answers : answers.slice(0, end + 1)
}

test('a token whose contract tells no balance hides no other', async () => {
  setCryptoAssetsStore({
    findTokenById: async () => vtho,
    findTokenByAddressInCurrency: async () => vtho,
    getTokensSyncHash: async () => '',
  })
  vi.stubGlobal('fetch', async (url: string, { body = '{}' }: { body?: string } = {}) => {
    if (url.includes('/logs/')) return Response.json([])
    const { clauses } = JSON.parse(body)
    return Response.json(clauses ? answer(clauses) : { balance: '0x1', energy: '0x2' })
  })
  const knownAssets = [...told.keys()].map(assetReference => ({ ...vthoAsset, assetReference }))
  const balances = await getBalances(context, good ?? '', { knownAssets })
  const known = balances.slice(2).filter(({ isUntold }) => !isUntold)
  expect(known.map(({ value, asset }) => [asset.assetReference, value])).toEqual([
    [good, 7n],
    [last, 9n],
  ])
})
