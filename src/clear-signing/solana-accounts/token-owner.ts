import { z } from 'zod'
import { readHex } from '#core/encoding/hex.ts'
import { signingKeys } from '../certificates/signing-keys.ts'
import { defineContextLoader, deviceModelSchema, type LoaderTools } from '../core/context-loader.ts'
import { failure, failWith, readAnswer } from '../core/signing-services.ts'
import { needCertificate } from './signed-facts.ts'

const source = '- HttpOwnerInfoDataSource'

const inputSchema = z
  .object({
    deviceModelId: deviceModelSchema,
    challenge: z.string().optional(),
    tokenAddress: z.string().optional(),
    createATA: z.object({ address: z.string(), mintAddress: z.string() }).partial().optional(),
  })
  .refine(({ tokenAddress, createATA }) => tokenAddress || createATA)
type Input = z.infer<typeof inputSchema>

const ownerSchema = z.object({
  tokenAccount: z.string(),
  owner: z.string(),
  contract: z.string(),
  signedDescriptor: z.string(),
})

/** Whom a token account belongs to, whether it exists or the transaction opens it. */
export function ownerInfoLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'OwnerInfoContextLoader',
    types: ['SOLANA_BASIC_TRUSTED_NAME'],
    input: inputSchema,
    async load(input, logger) {
      logger.debug('[load] Loading solana owner info context', { data: input })
      const label = 'OwnerInfoContextLoader: trustedNamePKICertificate'
      const key = signingKeys.trustedName
      const certificate = await needCertificate(tools, key, input.deviceModelId, label)
      const payload = await getOwner(tools, input)
      return [{ type: 'SOLANA_BASIC_TRUSTED_NAME', payload, certificate }]
    },
  })
}

async function getOwner(
  { config, ask }: LoaderTools,
  { challenge, tokenAddress, createATA }: Input,
): Promise<Uint8Array> {
  if (!challenge) throw failure(`${source}: challenge is required`)
  const { address, mintAddress } = createATA ?? {}
  const [verb, path] = tokenAddress
    ? ['fetch', ['owner', tokenAddress]]
    : ['compute', address && mintAddress && ['computed-token-account', address, mintAddress]]
  if (!path) {
    throw failure(`${source}: either tokenAddress or valid createATA must be provided`)
  }
  const answer = await ask({
    url: config.metadataServiceDomain.url,
    path: ['v2', 'solana', ...path],
    params: { challenge },
  }).catch(failWith(`${source}: Failed to ${verb} address metadata`))
  const invalid = `${source}: invalid ${verb}AddressMetadata response shape`
  const descriptor = readHex(readAnswer(answer, ownerSchema, { invalid }).signedDescriptor)
  // The service's own word for the form of this text.
  if (!descriptor) throw failure(`${source}: invalid base64 tlvDescriptor received`)
  return descriptor
}
