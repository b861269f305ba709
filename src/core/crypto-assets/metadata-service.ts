import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'

/** "test" answers with descriptors that only test devices accept. */
export type MetadataEnvironment = 'prod' | 'test'

const hederaKeySchema = z.object({
  accountId: z.string(),
  publicKey: z.string(),
  signedDescriptor: z.string(),
})

const tokenOwnerSchema = z.object({
  tokenAccount: z.string(),
  owner: z.string(),
  contract: z.string(),
  signedDescriptor: z.string(),
})

export type SignedHederaKey = z.infer<typeof hederaKeySchema>
export type SignedTokenOwner = z.infer<typeof tokenOwnerSchema>

/** Facts about addresses, signed so that the device can show them. */
export const metadataServiceClient = {
  hedera: {
    getPublicKey(accountId: string, challenge: string, env?: MetadataEnvironment) {
      return read(hederaKeySchema, ['v2', 'hedera', 'pubkey', accountId], challenge, env)
    },
  },

  getOwnerAddress(tokenAccount: string, challenge: string, env?: MetadataEnvironment) {
    return read(tokenOwnerSchema, ['v2', 'solana', 'owner', tokenAccount], challenge, env)
  },

  /** For the token account that the wallet would have, whether or not it exists. */
  computedTokenAddress(
    address: string,
    mint: string,
    challenge: string,
    env?: MetadataEnvironment,
  ) {
    const path = ['v2', 'solana', 'computed-token-account', address, mint]
    return read(tokenOwnerSchema, path, challenge, env)
  },
}

async function read<T>(
  schema: z.ZodType<T>,
  path: string[],
  challenge: string,
  env: MetadataEnvironment = 'prod',
): Promise<T> {
  const base = getEnv(env === 'prod' ? 'NFT_METADATA_SERVICE' : 'NFT_METADATA_SERVICE_TEST')
  const url = serviceUrl(base, `/${path.map(encodeURIComponent).join('/')}`)
  const { data } = await network({ url, params: { challenge } })
  return schema.parse(data)
}
