import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { askForList, askHorizon } from './ask-horizon.ts'

type LedgerRecord = { sequence: number; hash: string; prev_hash?: string; closed_at: string }

export async function fetchLastLedger(context: CoinApiContext): Promise<BlockInfo> {
  const [newest] = await askForList<LedgerRecord>(context, '/ledgers', { limit: 1, order: 'desc' })
  if (!newest) throw new Error('Horizon knows no ledger')
  return toBlockInfo(newest)
}

export const fetchLedger = async (context: CoinApiContext, height: number): Promise<BlockInfo> =>
  toBlockInfo(await askHorizon<LedgerRecord>(context, `/ledgers/${height}`))

const toBlockInfo = ({ sequence, hash, prev_hash, closed_at }: LedgerRecord): BlockInfo => ({
  height: sequence,
  hash,
  time: new Date(closed_at),
  ...(prev_hash && { parent: { height: sequence - 1, hash: prev_hash } }),
})
