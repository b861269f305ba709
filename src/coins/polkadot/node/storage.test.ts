import { afterEach, expect, test, vi } from 'vitest'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { readStored } from './storage.ts'

const context: CoinApiContext = {
  currencyId: 'polkadot',
  config: async () => ({ node: { url: 'http://node' } }),
  logger: () => undefined,
}

afterEach(() => vi.unstubAllGlobals())

test('a key that the node leaves out is no empty account', async () => {
  let changes: unknown[] = [['0x01', null]]
  vi.stubGlobal('fetch', async (_input: string, { body = '' }: RequestInit) =>
    Response.json({
      result: String(body).includes('Version') ? { specName: 'polkadot' } : [{ changes }],
    }),
  )
  expect(await readStored(context, ['0x01'])).toEqual([undefined])
  changes = []
  await expect(readStored(context, ['0x01'])).rejects.toThrow('does not tell')
})
