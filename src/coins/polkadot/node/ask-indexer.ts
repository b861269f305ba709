import type { CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readPolkadotConfig } from '../config.ts'

const RECORD_NOT_FOUND = 10_004

type Answer<Result> = { code: number; message?: string; data?: Result | null }

/** A refusal comes as a success with a code. Undefined for what it does not know. */
export async function askIndexer<Result>(
  context: CoinApiContext,
  path: string,
  data: object,
): Promise<Result | undefined> {
  const { url, key } = (await readPolkadotConfig(context)).indexer
  const { data: answer } = await network<Answer<Result>>({
    method: 'POST',
    url: serviceUrl(url, path),
    data,
    headers: key ? { 'X-API-Key': key } : undefined,
    isQuestion: true,
  })
  if (answer.code === RECORD_NOT_FOUND) return undefined
  if (answer.code !== 0) throw new Error(`${path} failed: ${answer.message || answer.code}`)
  return answer.data ?? undefined
}
