import { z } from 'zod'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { network } from '#core/network/network.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { readRecords } from '#core/network/read-records.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readIconConfig } from './config.ts'

const iconRecord = z.object({
  hash: z.string(),
  from_address: z.string(),
  to_address: z.string().nullish(),
  value: z.string().nullish(),
  transaction_fee: exactNumber,
  block_number: z.number(),
  /** In microseconds. */
  block_timestamp: z.number(),
  status: z.string(),
})

/** A list without an entry is null. */
const page = z.array(z.unknown()).nullish()
const placed = iconRecord.pick({ block_number: true })

const PAGE_SIZE = 100

/** Newest first. The tracker may give fewer than asked: only an empty page is the end. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { cursor: skip = '0', minHeight }: PageOptions,
): Promise<Page<ChainOperation>> {
  const { tracker } = await readIconConfig(context)
  const answer = await findOnService(
    network({
      url: serviceUrl(tracker, `/api/v1/transactions/address/${address}`),
      params: { skip, limit: PAGE_SIZE },
    }),
  )
  const records = page.parse(answer?.data) ?? []
  const heights = records.flatMap(record => placed.safeParse(record).data?.block_number ?? [])
  const isOlder = (heights.at(-1) ?? minHeight) < minHeight
  return {
    items: await readRecords('icon', records, record =>
      toOperations(iconRecord.parse(record), address),
    ),
    ...(records.length > 0 && !isOlder && { next: String(Number(skip) + records.length) }),
  }
}

function toOperations(record: z.infer<typeof iconRecord>, address: string): ChainOperation[] {
  const { hash, from_address: from, to_address: to, block_number: height } = record
  const date = new Date(record.block_timestamp / 1000)
  const operation = {
    senders: [from],
    recipients: to ? [to] : [],
    value: BigInt(record.value || 0),
    asset: { type: 'native' },
    tx: {
      hash,
      block: { height, hash: '', time: date },
      fees: record.transaction_fee,
      feesPayer: from,
      date,
      failed: record.status !== '0x1',
    },
  }
  return [
    ...(from === address ? [{ ...operation, id: `${hash} OUT`, type: 'OUT' }] : []),
    ...(to === address ? [{ ...operation, id: `${hash} IN`, type: 'IN' }] : []),
  ]
}
