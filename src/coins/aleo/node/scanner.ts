import { z } from 'zod'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import { plainNumber } from '#core/network/answer-fields.ts'
import { network } from '#core/network/network.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { hasAleoTokens } from '../config.ts'
import { CREDITS } from '../modes.ts'
import { serviceKey } from './prover.ts'
import { encryptRegistration } from './sdk-service.ts'
import { buildUrl } from './service-urls.ts'

const askScanner = async (currencyId: string, path: string, data?: object | string) => {
  const url = buildUrl(currencyId, 'scanner', path)
  // A second registration harms nobody.
  return (await network({ url, ...(data && { method: 'POST', data, isQuestion: true }) })).data
}

/** From now on the service looks for the key's records, and finds them again under the id. */
export async function registerWithScanner(currencyId: string, viewKey: string): Promise<string> {
  const { public_key, key_id } = serviceKey.parse(await askScanner(currencyId, '/pubkey'))
  const ciphertext = await encryptRegistration(currencyId, public_key, viewKey)
  const answer = await askScanner(currencyId, '/register/encrypted', { key_id, ciphertext })
  return z.object({ uuid: z.string() }).parse(answer).uuid
}

const search = z.object({ synced: z.boolean(), percentage: z.number() })

/**
 * In percent, how much of the chain the service has read for the key. Until it has read all, its list of
 * records lacks some.
 */
export async function readScanProgress(currencyId: string, uuid: string): Promise<number> {
  try {
    const answer = await askScanner(currencyId, '/status', JSON.stringify(uuid))
    const { synced, percentage } = search.parse(answer)
    return synced ? 100 : Math.min(99, percentage)
  } catch (error) {
    // It does not know the registration any more, as the list will tell.
    if (isHttpError(error) && [404, 422].includes(error.status ?? 0)) return 100
    throw error
  }
}

/** All of them make up the balance, so that none can be left out. */
const record = z.object({
  record_ciphertext: z.string(),
  commitment: z.string(),
  tag: z.string(),
  program_name: z.string(),
  function_name: z.string().nullish(),
  transaction_id: z.string().trim(),
  /** In seconds. */
  block_timestamp: plainNumber,
  sender: z.string().nullish(),
  spent: z.boolean(),
})

export type OwnedRecord = z.infer<typeof record>

const RESULTS_PER_PAGE = 1000

/** All that the key has ever had. Nothing when the service does not know the registration any more. */
export async function listOwnedRecords(
  currencyId: string,
  uuid: string,
  signal: AbortSignal,
): Promise<OwnedRecord[] | undefined> {
  const readPage = async (page = '0') => {
    const filter = {
      // Nobody knows beforehand which tokens there are: without names, all programs are meant.
      ...(!hasAleoTokens(currencyId) && { programs: [CREDITS] }),
      results_per_page: RESULTS_PER_PAGE,
      page: Number(page),
    }
    const answer = await askScanner(currencyId, '/records/owned', { uuid, filter })
    const items = z.array(record).parse(answer)
    const isLast = items.length < RESULTS_PER_PAGE
    return { items, next: isLast ? undefined : String(Number(page) + 1) }
  }
  try {
    return await readAllPages(readPage, signal)
  } catch (error) {
    if (isHttpError(error) && error.status === 422) return undefined
    throw error
  }
}
