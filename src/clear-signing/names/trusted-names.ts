import { z } from 'zod'
import {
  defineContextLoader,
  defineFieldLoader,
  deviceModelSchema,
  filledHexSchema,
  type LoaderTools,
  type SigningKey,
} from '../core/context-loader.ts'
import { appendSignatureToPayload, SIGNATURE_TAG } from '../core/signed-payload.ts'
import { failWith, readAnswer } from '../core/signing-services.ts'

type TrustedName = SigningKey & { data: string }
type NameOfAddress = {
  chainId: number
  address: string
  challenge: string
  types: string[]
  sources: string[]
}

const source = 'HttpTrustedNameDataSource'
const knownSources = ['ens', 'crypto_asset_list']

const trustedNameSchema = z.object({
  signedDescriptor: z.object({
    data: z.string(),
    signatures: z.record(z.string(), z.unknown()),
  }),
  keyId: z.string(),
  keyUsage: z.string(),
})

/** The signed name of an address. */
export async function getTrustedNamePayload(
  { config, ask }: LoaderTools,
  { chainId, address, challenge, types, sources }: NameOfAddress,
): Promise<TrustedName> {
  const answer = await ask({
    url: config.metadataServiceDomain.url,
    path: ['v2', 'names', 'ethereum', chainId, 'reverse', address],
    params: {
      types: types.join(),
      sources: sources.filter(name => knownSources.includes(name)).join(),
      challenge,
    },
  }).catch(failWith(`${source}: Failed to fetch trusted name`))
  const { signedDescriptor, ...key } = readTrustedName(answer, `address ${address}`, chainId)
  const { data, signatures } = signedDescriptor
  const signature = signatures[config.cal.mode]
  const isSignedApart = typeof signature === 'string'
  return {
    ...key,
    data: isSignedApart ? appendSignatureToPayload(data, signature, SIGNATURE_TAG) : data,
  }
}

/** The signed address behind a name that someone typed. */
export async function getDomainNamePayload(
  { config, ask }: LoaderTools,
  { chainId, domain, challenge }: { chainId: number; domain: string; challenge: string },
): Promise<TrustedName> {
  const answer = await ask({
    url: config.metadataServiceDomain.url,
    path: ['v2', 'names', 'ethereum', chainId, 'forward', domain],
    params: { types: 'eoa', sources: 'ens', challenge },
  }).catch(failWith(`${source}: Failed to fetch domain name`))
  const { signedDescriptor, ...key } = readTrustedName(answer, `domain ${domain}`, chainId)
  return { ...key, data: signedDescriptor.data }
}

function readTrustedName(answer: unknown, subject: string, chainId: number) {
  const place = `for ${subject} on chain ${chainId}`
  return readAnswer(answer, trustedNameSchema, {
    empty: `${source}: No data received ${place}`,
    invalid: `${source}: Invalid trusted name response format ${place}`,
  })
}

export function trustedNameLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'TrustedNameContextLoader',
    types: ['ETHEREUM_TRUSTED_NAME'],
    input: z.object({
      chainId: z.number(),
      to: filledHexSchema,
      deviceModelId: deviceModelSchema,
    }),
    async load({ to: address, chainId, deviceModelId }) {
      const name = { chainId, address, challenge: '', types: ['eoa'], sources: ['ens'] }
      return [await describeName(tools, deviceModelId, await getTrustedNamePayload(tools, name))]
    },
  })
}

export function trustedNameFieldLoader(tools: LoaderTools) {
  return defineFieldLoader({
    type: 'ETHEREUM_TRUSTED_NAME',
    field: z.object({
      chainId: z.number(),
      address: z.string(),
      challenge: z.string(),
      types: z.array(z.string()),
      sources: z.array(z.string()),
      deviceModelId: deviceModelSchema,
    }),
    load: async ({ deviceModelId, ...name }) =>
      describeName(tools, deviceModelId, await getTrustedNamePayload(tools, name)),
  })
}

/** The address behind a name may have chosen no name itself. */
export function domainNameFieldLoader(tools: LoaderTools) {
  return defineFieldLoader({
    type: 'ETHEREUM_TRUSTED_NAME',
    field: z.object({
      chainId: z.number(),
      domain: z.string(),
      challenge: z.string(),
      deviceModelId: deviceModelSchema,
    }),
    load: async ({ deviceModelId, ...name }) =>
      describeName(tools, deviceModelId, await getDomainNamePayload(tools, name)),
  })
}

async function describeName(
  { loadCertificate }: LoaderTools,
  targetDevice: string,
  { data, ...key }: TrustedName,
) {
  return {
    type: 'ETHEREUM_TRUSTED_NAME' as const,
    payload: data,
    certificate: await loadCertificate({ ...key, targetDevice }),
  }
}
