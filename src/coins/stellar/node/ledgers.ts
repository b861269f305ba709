import { z } from 'zod'
import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { askForList, askHorizon } from './ask-horizon.ts'

const ledgerRecord = z.object({
  sequence: z.number(),
  hash: z.string(),
  prev_hash: z.string().nullish(),
  closed_at: z.string(),
})

export async function fetchLastLedger(context: CoinApiContext): Promise<BlockInfo> {
  const [newest] = await askForList(context, '/ledgers', { limit: 1, order: 'desc' })
  if (!newest) throw new Error('Horizon knows no ledger')
  return toBlockInfo(newest)
}

export async function fetchLedger(
  context: CoinApiContext,
  height: number,
  /** For the error. */
  caller: string,
): Promise<BlockInfo> {
  if (!Number.isSafeInteger(height) || height <= 0) {
    throw new Error(`${caller}: height must be a positive integer, got ${height}`)
  }
  return toBlockInfo(await askHorizon(context, `/ledgers/${height}`))
}

function toBlockInfo(record: unknown): BlockInfo {
  const { sequence: height, hash, prev_hash, closed_at } = ledgerRecord.parse(record)
  const parent = height > 1 && prev_hash ? { height: height - 1, hash: prev_hash } : undefined
  return { height, hash, time: new Date(closed_at), ...(parent && { parent }) }
}
