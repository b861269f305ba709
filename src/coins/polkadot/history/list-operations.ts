import { z } from 'zod'
import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { askIndexer } from '../node/ask-indexer.ts'
import {
  type ExtrinsicParameters,
  type ExtrinsicRecord,
  extrinsicRecord,
  rewardRecord,
  toExtrinsicOperation,
  toRewardOperation,
  toTransferOperations,
  transferRecord,
} from './chain-operations.ts'

const LARGEST_PAGE = 100
const LAST_BLOCK = 4_294_967_295

/**
 * Payments first, then all that the account has signed, since that costs fees, then what its stakes
 * have brought.
 */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { minHeight, cursor, limit = LARGEST_PAGE }: PageOptions,
): Promise<Page<ChainOperation>> {
  const row = Math.min(limit, LARGEST_PAGE)
  const range = minHeight > 0 ? { block_range: `${minHeight}-${LAST_BLOCK}` } : {}

  const list =
    (path: string, member: string, convert: (records: unknown[]) => Promise<ChainOperation[]>) =>
    async (place = '0'): Promise<Page<ChainOperation>> => {
      const page = Number(place)
      const query = { address, row, page, ...range }
      const answer = await askIndexer<Record<string, unknown>>(context, path, query)
      const records = (answer && recordsOrNull.parse(answer[member])) ?? []
      return {
        items: await convert(records),
        ...(records.length === row && { next: String(page + 1) }),
      }
    }

  const readPage = readInTurn<ChainOperation>(
    list('/api/v2/scan/transfers', 'transfers', records =>
      readRecords('polkadot', records, one =>
        toTransferOperations(address, transferRecord.parse(one)),
      ),
    ),
    list('/api/v2/scan/extrinsics', 'extrinsics', async records => {
      const extrinsics = await readRecords('polkadot', records, one => [extrinsicRecord.parse(one)])
      const parameters = await readParameters(context, extrinsics)
      return readRecords('polkadot', extrinsics, async one => {
        const own = parameters.get(one.extrinsic_index)
        const operation = toExtrinsicOperation(context.currencyId, address, one, own)
        if (operation.type !== 'WITHDRAW_UNBONDED') return [operation]
        const withdrawUnbondedAmount = await findWithdrawnAmount(context, one.extrinsic_hash)
        const details = {
          ...operation.details,
          ...(withdrawUnbondedAmount && { withdrawUnbondedAmount }),
        }
        return [{ ...operation, details }]
      })
    }),
    list('/api/v2/scan/account/reward_slash', 'list', records =>
      readRecords('polkadot', records, one => [
        toRewardOperation(address, rewardRecord.parse(one)),
      ]),
    ),
  )
  return readPage(cursor)
}

/** Empty ones are null. */
const recordsOrNull = z.array(z.unknown()).nullable()

const parametersOf = z.object({
  extrinsic_index: z.string(),
  params: z.array(z.object({ name: z.string(), value: z.unknown() })).nullish(),
})

async function readParameters(context: CoinApiContext, items: ExtrinsicRecord[]) {
  const indexes = items
    .filter(({ call_module }) => call_module === 'staking')
    .map(({ extrinsic_index }) => extrinsic_index)
  if (indexes.length === 0) return new Map<string, ExtrinsicParameters>()
  const found = await askIndexer<unknown[]>(context, '/api/scan/extrinsic/params', {
    extrinsic_index: indexes,
  })
  const read = await readRecords('polkadot', found ?? [], one => [parametersOf.parse(one)])
  return new Map(read.map(({ extrinsic_index, params }) => [extrinsic_index, params ?? []]))
}

const extrinsicEvents = z.object({
  event: z.array(z.object({ event_id: z.string(), params: z.unknown() })),
})

/** No parameter says how much has finished unbonding by then: only the chain's event does. */
async function findWithdrawnAmount(context: CoinApiContext, hash: string) {
  const extrinsic = await askIndexer<unknown>(context, '/api/scan/extrinsic', { hash })
  const { event = [] } = extrinsicEvents.safeParse(extrinsic).data ?? {}
  const params = event.find(({ event_id }) => event_id === 'Withdrawn')?.params ?? ''
  // A list of values, or the same as a text. The amount comes last.
  const text = typeof params === 'string' ? params : JSON.stringify(params)
  return [...text.matchAll(/"value":"?(\d+)"?[,}]/g)].at(-1)?.[1]
}
