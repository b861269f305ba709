import { afterEach, expect, test, vi } from 'vitest'
import { KovaConfig } from '#core/config/kova-config.ts'
import { createRequestFromIntent } from './sdk-service.ts'

afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

test('an amount with more digits than JavaScript can count reaches the service whole', async () => {
  const bodies: unknown[] = []
  vi.stubGlobal('fetch', async (_address: string, { body }: RequestInit) => {
    bodies.push(body)
    return Response.json({ tlv: '00' })
  })
  vi.spyOn(KovaConfig, 'getValueByKey').mockReturnValue({ apiUrls: { sdk: 'https://sdk.example' } })
  const intent = { type: 'transfer_token_public', amount: '1234567890123456789' }
  await createRequestFromIntent('aleo', intent, null)
  expect(bodies).toEqual([
    '{"intent":{"amount":1234567890123456789,"type":"transfer_token_public"},"fee":null}',
  ])
})
