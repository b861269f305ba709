import { expect, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import type { IndexerTransaction } from '../node/records.ts'
import { createTokenIds } from './token-ids.ts'

const callOf = (contract_id: string) => ({ contract_call: { contract_id } }) as IndexerTransaction

/** Anyone can write a contract that the service has no word for. */
test('a token that the service refuses to name stops no account; a service that is down does', async () => {
  setEnv('API_STACKS_ENDPOINT', 'http://indexer.test')
  const findTokenId = createTokenIds()
  vi.stubGlobal('fetch', async () => Response.json({ error: 'Bad Request' }, { status: 400 }))
  expect(await findTokenId(callOf('SP1.odd'))).toBe('SP1.odd')
  const headers = { 'Retry-After': '3600' }
  vi.stubGlobal('fetch', async () => Response.json({}, { status: 429, headers }))
  await expect(findTokenId(callOf('SP1.other'))).rejects.toThrow()
})
