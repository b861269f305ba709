import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { ChainOperation, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import {
  type CoinRecord,
  coinRecord,
  fetchFilecoinErc20TxsPage,
  fetchFilecoinTxsPage,
  PAGE_SIZE,
  type TokenRecord,
  tokenRecord,
} from '../node/ask-explorer.ts'

/** The chain may exchange so many of its newest blocks for others. Syncs look back by a part of them. */
const FILECOIN_SYNC_REWIND_BLOCKS = 1200

export async function listOperations(
  address: string,
  { cursor, minHeight }: PageOptions,
): Promise<Page<ChainOperation>> {
  const fromHeight = Math.max(0, minHeight - FILECOIN_SYNC_REWIND_BLOCKS)
  const read =
    (readPage: typeof fetchFilecoinTxsPage, convert: (record: unknown) => ChainOperation[]) =>
    async (at: string | undefined): Promise<Page<ChainOperation>> => {
      const offset = Number(at ?? 0)
      const page = await readPage(address, { fromHeight, offset })
      const items = await readRecords('filecoin', page, convert)
      return { items, ...(page.length === PAGE_SIZE && { next: String(offset + PAGE_SIZE) }) }
    }
  return readInTurn(
    read(fetchFilecoinTxsPage, record => toCoinOperations(coinRecord.parse(record), address)),
    read(fetchFilecoinErc20TxsPage, record =>
      toTokenOperations(tokenRecord.parse(record), address),
    ),
  )(cursor)
}

/** Nobody has written down what services call a success. Of exit codes, it is 0. */
export const hasFailed = (status: string): boolean =>
  /fail|err|revert|abort|invalid|out.?of.?gas/i.test(status) || Number(status) > 0

const describe = (
  { from, to, height, timestamp, status }: CoinRecord | TokenRecord,
  hash: string,
  fees: bigint,
) => {
  const date = new Date(timestamp * 1000)
  const block = { height, hash: '', time: date }
  return {
    senders: [from],
    recipients: [to],
    tx: { hash, block, fees, feesPayer: from, date, failed: hasFailed(status) },
  }
}

/** What paid nothing, such as the call of a contract, has cost its fee. */
function toCoinOperations(record: CoinRecord, address: string): ChainOperation[] {
  const { hash, amount: value, fee_data, from, to } = record
  const operation = {
    ...describe(record, hash, fee_data?.TotalCost ?? 0n),
    value,
    asset: { type: 'native' },
  }
  return [
    ...(from === address ? [{ ...operation, id: `${hash}-OUT`, type: 'OUT' }] : []),
    ...(to === address && value > 0n ? [{ ...operation, id: `${hash}-IN`, type: 'IN' }] : []),
  ]
}

/** Their fee stands in the message that called the contract. */
function toTokenOperations(record: TokenRecord, address: string): ChainOperation[] {
  const { tx_cid, tx_hash, amount: value, from, to, contract_address } = record
  const hash = tx_cid || tx_hash
  if (!hash) throw new Error('filecoin: a transfer of tokens names no transaction')
  const isOwn = (text: string) => text.toLowerCase() === address.toLowerCase()
  const operation = {
    ...describe(record, hash, 0n),
    value,
    asset: { type: 'erc20', assetReference: contract_address.toLowerCase() },
  }
  if (isOwn(from)) return [{ ...operation, id: `${hash}-OUT`, type: 'OUT' }]
  return isOwn(to) ? [{ ...operation, id: `${hash}-IN`, type: 'IN' }] : []
}
