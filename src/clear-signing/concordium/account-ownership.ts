import { z } from 'zod'
import { defineError } from '#core/errors/typed-error.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { defineContextLoader, deviceModelSchema, type LoaderTools } from '../core/context-loader.ts'

type Code = 'service_unavailable' | 'verification_failed'
export const AccountOwnershipError = defineError<{ code: Code }>('AccountOwnershipError')

const source = '[ContextModule] HttpAccountOwnershipDataSource'

const inputSchema = z.object({
  publicKey: z.string().min(1),
  address: z.string().min(1),
  network: z.enum(['mainnet', 'testnet']),
  deviceModelId: deviceModelSchema,
  challenge: z.string().min(1),
})
const proofSchema = z.object({
  signedDescriptor: z.string(),
  keyId: z.string(),
  keyUsage: z.string(),
})

/** A proof that an account belongs to a key of this device. */
export function accountOwnershipLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'AccountOwnershipContextLoader',
    types: ['CONCORDIUM_ACCOUNT_OWNERSHIP'],
    input: inputSchema,
    async load({ deviceModelId, ...request }) {
      const { signedDescriptor: payload, ...key } = await getProof(tools, request)
      const certificate = await tools.loadCertificate({ ...key, targetDevice: deviceModelId })
      return [{ type: 'CONCORDIUM_ACCOUNT_OWNERSHIP', payload, certificate }]
    },
  })
}

async function getProof(
  { config, ask }: LoaderTools,
  { publicKey, address, challenge, network }: Omit<z.infer<typeof inputSchema>, 'deviceModelId'>,
) {
  const answer = await ask({
    url: config.metadataServiceDomain.url,
    path: ['v2', 'concordium', 'owner', publicKey, address],
    params: { challenge, network },
  }).catch(explainRefusal)
  if (!answer) throw unavailable('unexpected empty response')
  const { data, error } = proofSchema.safeParse(answer)
  if (error) throw unavailable('invalid response format', error)
  return data
}

/** The service refuses accounts that are not the key's; everything else may work later. */
function explainRefusal(cause: unknown): never {
  if (!isHttpError(cause) || cause.status === undefined) {
    throw unavailable('Failed to fetch account ownership descriptor', cause)
  }
  const { status, message = 'Unknown error' } = cause
  if (status < 400 || status > 499) throw unavailable(`backend ${status}: ${message}`, cause)
  throw new AccountOwnershipError(message, { code: 'verification_failed' }, { cause })
}

function unavailable(text: string, cause?: unknown): Error {
  return new AccountOwnershipError(`${source}: ${text}`, { code: 'service_unavailable' }, { cause })
}
