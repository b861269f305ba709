import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readIconConfig } from './config.ts'

type IconRecord = {
  hash: string
  from_address: string
  to_address: string
  value?: string | null
  transaction_fee: string
  block_number: number
  /** In microseconds. */
  block_timestamp: number
  status: string
}

const PAGE_SIZE = 100

/** Newest first. The tracker may give fewer than asked: only an empty page is the end. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { cursor: skip = '0', minHeight }: PageOptions,
): Promise<Page<ChainOperation>> {
  const { tracker } = await readIconConfig(context)
  const answer = await findOnService(
    network<IconRecord[] | null>({
      url: serviceUrl(tracker, `/api/v1/transactions/address/${address}`),
      params: { skip, limit: PAGE_SIZE },
    }),
  )
  const records = answer?.data || []
  const isOlder = (records.at(-1)?.block_number ?? 0) < minHeight
  return {
    items: records.flatMap(record => toOperations(record, address)),
    ...(records.length > 0 && !isOlder && { next: String(Number(skip) + records.length) }),
  }
}

function toOperations(record: IconRecord, address: string): ChainOperation[] {
  const { hash, from_address: from, to_address: to, block_number: height } = record
  const date = new Date(record.block_timestamp / 1000)
  const operation = {
    senders: [from],
    recipients: [to],
    value: BigInt(record.value || 0),
    asset: { type: 'native' },
    tx: {
      hash,
      block: { height, hash: '', time: date },
      fees: BigInt(record.transaction_fee),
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
