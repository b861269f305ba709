import { z } from 'zod'
import { ownValue } from '#core/collections/own-value.ts'
import { calServiceClient, type ExchangePartner } from '#core/crypto-assets/signed-descriptors.ts'
import { readHex } from '#core/encoding/hex.ts'
import { getEnv } from '#core/env/env.ts'
import { type ProviderDetails, swapProviders } from './provider-table.ts'

/** With the provider's key, which the maker has signed for the device. */
export type SwapProviderConfig = ProviderDetails & ExchangePartner

export type ExchangeService = 'swap' | 'sell' | 'fund'

let testProvider = ''

/**
 * Lets a developer take the part of every provider, while `MOCK_EXCHANGE_TEST_CONFIG` is on. The text
 * is JSON with `name`, `publicKey` (`curve` and `data`), `version` and `signature`, the bytes in
 * hexadecimal.
 */
export function setTestProviderInfo(text: string): void {
  testProvider = text
}

const bytes = z
  .string()
  .transform(text => readHex(text))
  .refine(read => read !== undefined)
  .transform(read => read ?? new Uint8Array())
const testProviderSchema = z.object({
  name: z.string(),
  publicKey: z.object({ curve: z.string(), data: bytes }),
  version: z.number().default(2),
  signature: bytes,
})

export function getSigningEnvironments() {
  return {
    talisoSignatureEnv: getEnv('MOCK_EXCHANGE_TEST_CONFIG') ? 'test' : 'prod',
    partnerSignatureEnv: getEnv('MOCK_EXCHANGE_TEST_PARTNER') ? 'test' : 'prod',
  } as const
}

export const getSwapProvider = (id: string): Promise<SwapProviderConfig> =>
  getExchangeProvider('swap', id)

export async function getExchangeProvider(
  service: ExchangeService,
  id: string,
): Promise<SwapProviderConfig> {
  if (getEnv('MOCK_EXCHANGE_TEST_CONFIG') && testProvider) return readTestProvider(id)
  const provider = (await fetchProviders(service)).get(id.toLowerCase())
  if (!provider) throw new Error(`Unknown partner ${id}`)
  return provider
}

export async function fetchProviders(
  service: ExchangeService,
): Promise<Map<string, SwapProviderConfig>> {
  const partners = await calServiceClient.fetchExchangePartners({
    type: service,
    ...getSigningEnvironments(),
  })
  return new Map(
    [...partners].map(([id, partner]) => {
      const key = id.toLowerCase()
      const details = ownValue(swapProviders, key)
      return [key, { ...(details ?? describeUnknown(partner.name)), ...partner }]
    }),
  )
}

const describeUnknown = (displayName: string): ProviderDetails => ({
  displayName,
  type: 'CEX',
  needsKYC: false,
  needsBearerToken: false,
  useInExchangeApp: true,
})

function readTestProvider(id: string): SwapProviderConfig {
  const url = 'https://example.com'
  const urls = { termsOfUseUrl: url, supportUrl: url, mainUrl: url }
  return { ...describeUnknown(id), ...urls, ...testProviderSchema.parse(JSON.parse(testProvider)) }
}
