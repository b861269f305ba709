import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import { log } from '#core/log/log.ts'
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

/** Unverified: these two names. */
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

/** Every path answers with a list. Damaged records are left out. */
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
  return { records: parseRecords(z.array(z.unknown()).parse(data), recordSchema), headers }
}

/** Where nothing can be read, nothing was said: what was looked for may well exist. */
function parseRecords<T>(found: unknown[], recordSchema: z.ZodType<T>): T[] {
  const results = found.map(record => recordSchema.safeParse(record))
  const records = results.flatMap(({ data }) => (data === undefined ? [] : [data]))
  const damage = results.find(({ error }) => error)?.error
  if (damage && records.length === 0) throw damage
  if (damage) log('crypto-assets', 'damaged records are left out', damage.message)
  return records
}

/** Data and signature travel to the device apart. */
export function pickSignature({ data, signatures }: SignedData, kind: SigningEnvironment) {
  const signature = signatures[kind]
  return signature === undefined ? undefined : { data, signature }
}
