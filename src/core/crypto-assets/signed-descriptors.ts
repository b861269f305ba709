import { hexToBytes } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { unitSchema } from '#core/currencies/unit-schema.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { defineError } from '#core/errors/typed-error.ts'
import {
  cryptoAssetsPaths,
  pickSignature,
  readCryptoAssets,
  type SigningEnvironment,
  signedDataSchema,
} from './crypto-assets-service.ts'

const TokenDescriptorNotFound = defineError('TokenDescriptorNotFound')

type Options = { env?: SigningEnvironment; signatureKind?: SigningEnvironment; ref?: string }

/** The keys that sign descriptors, by what they sign. */
const certificateKeys = {
  trusted_name: 'domain_metadata_key',
  coin_meta: 'token_metadata_key',
} as const

const currencySchema = z.object({
  id: z.string(),
  chain_id: z.number().nullish(),
  coin_type: z.number().nullish(),
  symbol: z.string().nullish(),
  ticker: z.string(),
  units: z.array(unitSchema),
  descriptor_exchange_app: signedDataSchema,
})

const partnerSchema = z.object({
  partner_id: z.string(),
  name: z.string(),
  public_key: z.string(),
  public_key_curve: z.string(),
  service_app_version: z.number(),
  descriptor: signedDataSchema,
})

const descriptorSchema = z.object({ descriptor: signedDataSchema })
const tokenSchema = descriptorSchema.extend({ id: z.string(), ticker: z.string() })

/** What the device must be given, signed, before it believes a name, a currency or a partner. */
export const calServiceClient = {
  async getCertificate(
    deviceModelId: DeviceModelId,
    keyUsage: keyof typeof certificateKeys,
    version: 'latest' | Date = 'latest',
    { env = 'prod', signatureKind = 'prod', ref }: Options = {},
  ): Promise<{ descriptor: string; signature: string }> {
    const { records } = await readCryptoAssets(cryptoAssetsPaths.certificates, descriptorSchema, {
      output: ['descriptor'],
      target_device: deviceModelId,
      public_key_usage: keyUsage,
      public_key_id: certificateKeys[keyUsage],
      ref,
      ...(version === 'latest' ? { latest: true } : { not_valid_after: version.toISOString() }),
      ...onlyForTests(env),
    })
    const signed = records[0] && pickSignature(records[0].descriptor, signatureKind)
    if (!signed) throw new Error('Empty result')
    return { descriptor: signed.data, signature: signed.signature }
  },

  async findToken({ id }: { id: string }, { signatureKind = 'prod', ref }: Options = {}) {
    const { records } = await readCryptoAssets(cryptoAssetsPaths.tokens, tokenSchema, {
      id,
      output: Object.keys(tokenSchema.shape),
      ref,
    })
    const descriptor = records[0] && pickSignature(records[0].descriptor, signatureKind)
    if (!records[0] || !descriptor) throw new TokenDescriptorNotFound(`no descriptor for ${id}`)
    return { ...records[0], descriptor }
  },

  /** How the exchange app shall show a currency. */
  async findCurrencyData(id: string, { env = 'prod', signatureKind = 'prod', ref }: Options = {}) {
    const { records } = await readCryptoAssets(cryptoAssetsPaths.currencies, currencySchema, {
      id,
      output: Object.keys(currencySchema.shape),
      ref,
      ...onlyForTests(env),
    })
    const [currency] = records
    const signed = currency && pickSignature(currency.descriptor_exchange_app, signatureKind)
    if (!signed) throw new Error(`CAL currencies, missing configuration for ${id}`)
    const { ticker, units, symbol } = currency
    return {
      id: currency.id,
      chainId: currency.chain_id ?? undefined,
      coinType: currency.coin_type ?? undefined,
      config: signed.data,
      signature: signed.signature,
      symbol: symbol ?? undefined,
      ticker,
      units,
    }
  },

  async fetchExchangePartners({
    type,
    partnerSignatureEnv = 'prod',
    talisoSignatureEnv = 'prod',
  }: {
    type: string
    partnerSignatureEnv?: SigningEnvironment
    talisoSignatureEnv?: SigningEnvironment
  }): Promise<Map<string, ExchangePartner>> {
    const { records } = await readCryptoAssets(cryptoAssetsPaths.partners, partnerSchema, {
      output: Object.keys(partnerSchema.shape),
      service_name: type,
      env: partnerSignatureEnv,
    })
    const partners = new Map<string, ExchangePartner>()
    for (const partner of records) {
      const signed = pickSignature(partner.descriptor, talisoSignatureEnv)
      if (!signed) continue
      partners.set(partner.partner_id, {
        name: partner.name,
        publicKey: { curve: partner.public_key_curve, data: hexToBytes(partner.public_key) },
        version: partner.service_app_version,
        signature: hexToBytes(signed.signature),
      })
    }
    return partners
  },
}

export type ExchangePartner = {
  name: string
  publicKey: { curve: string; data: Uint8Array }
  version: number
  signature: Uint8Array
}

function onlyForTests(env: SigningEnvironment) {
  return env === 'test' ? { env } : {}
}
