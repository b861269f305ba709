import { z } from 'zod'
import { pickSignature, signedDataSchema } from '#core/crypto-assets/crypto-assets-service.ts'
import { signingKeys } from '../certificates/signing-keys.ts'
import { defineContextLoader, deviceModelSchema, type LoaderTools } from '../core/context-loader.ts'
import { failWith, readAnswer } from '../core/signing-services.ts'
import { logFailure, needCertificate } from './signed-facts.ts'

/** Name and decimals of the token that a transaction pays with. */
export function solanaTokenLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'TokenContextLoader',
    types: ['SOLANA_TOKEN'],
    input: z
      .object({
        deviceModelId: deviceModelSchema,
        tokenInternalId: z.string().optional(),
        mintAddress: z.string().optional(),
      })
      .refine(({ tokenInternalId, mintAddress }) => tokenInternalId || mintAddress),
    async load(input, logger) {
      logger.debug('[load] Loading solana token context', { data: input })
      const { deviceModelId, tokenInternalId, mintAddress = '' } = input
      if (!tokenInternalId) {
        logger.debug('[_loadInternal] Resolving tokenInternalId from mintAddress')
      }
      const id = tokenInternalId || (await findTokenId(tools, mintAddress))
      const label = 'TokenContextLoader: tokenMetadataCertificate'
      const certificate = await needCertificate(tools, signingKeys.token, deviceModelId, label)
      const token = await getToken(tools, id).catch(
        logFailure(logger.error, '[_loadInternal] Error loading solana token context'),
      )
      return [{ type: 'SOLANA_TOKEN', payload: { solanaTokenDescriptor: token }, certificate }]
    },
  })
}

async function findTokenId({ config: { cal }, ask }: LoaderTools, mint: string): Promise<string> {
  const source = 'HttpMintToIdDataSource'
  const answer = await ask({
    url: cal.url,
    path: ['tokens'],
    params: {
      contract_address: mint,
      network: 'solana',
      output: 'id',
      ref: `branch:${cal.branch}`,
    },
  }).catch(failWith(`${source}: failed to fetch token id from mint address`))
  const schema = z.tuple([z.object({ id: z.string().min(1) })], z.unknown())
  const invalid = `${source}: no token id found for mint ${mint}`
  return readAnswer(answer, schema, { invalid })[0].id
}

const tokenFields = [
  'id',
  'name',
  'network',
  'network_family',
  'network_type',
  'exchange_app_config_serialized',
  'kova_signature',
  'ticker',
  'decimals',
  'blockchain_name',
  'chain_id',
  'contract_address',
  'descriptor',
  'descriptor_exchange_app',
  'units',
  'symbol',
]

async function getToken({ config: { cal }, ask }: LoaderTools, id: string) {
  const source = 'HttpTokenDataSource'
  const answer = await ask({
    url: cal.url,
    path: ['tokens'],
    params: { id, output: tokenFields.join(), ref: `branch:${cal.branch}` },
  }).catch(failWith(`${source}: Failed to fetch token informations`))
  const schema = z.tuple([z.object({ descriptor: signedDataSchema })], z.unknown())
  const invalid = `${source}: no token metadata for id ${id}`
  const [{ descriptor }] = readAnswer(answer, schema, { invalid })
  return pickSignature(descriptor, cal.mode) ?? { data: descriptor.data, signature: '' }
}
