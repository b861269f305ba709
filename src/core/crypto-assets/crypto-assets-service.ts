import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'

/** Whose signatures to take: "test" ones are accepted by test devices only. */
export type SigningEnvironment = 'prod' | 'test'

export const cryptoAssetsPaths = {
  tokens: '/v1/tokens',
  currencies: '/v1/currencies',
  certificates: '/v1/certificates',
  partners: '/v1/partners',
} as const

/** No text of the service fixes these two names. */
export const cryptoAssetsHeaders = {
  /** The cursor of the following page; the last page has none. */
  nextCursor: 'X-Taliso-Next',
  /** Names the state of the list that was read. */
  listHash: 'X-Taliso-Commit',
} as const

export const signedDataSchema = z.object({
  data: z.string(),
  signatures: z.record(z.string(), z.string()),
})
export type SignedData = z.infer<typeof signedDataSchema>

type Query = {
  /** The fields that each record of the answer shall have. */
  output?: readonly string[]
  /** Another state of the lists than the settings name. */
  ref?: string
  [parameter: string]: string | number | boolean | readonly string[] | undefined
}

/** Every path answers with a list. */
export async function readCryptoAssets<T>(
  path: string,
  recordSchema: z.ZodType<T>,
  { output, ref = getEnv('CAL_REF'), ...params }: Query,
  request: { signal?: AbortSignal; timeout?: number } = {},
): Promise<{ records: T[]; headers: Headers }> {
  const { data, headers } = await network({
    ...request,
    url: serviceUrl(getEnv('CAL_SERVICE_URL'), path),
    params: { output: output?.join(','), ...params, ref: ref || undefined },
  })
  return { records: z.array(recordSchema).parse(data), headers }
}

/** Data and signature travel to the device apart. */
export function pickSignature({ data, signatures }: SignedData, kind: SigningEnvironment) {
  const signature = signatures[kind]
  return signature === undefined ? undefined : { data, signature }
}
