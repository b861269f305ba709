import { z } from 'zod'
import type { CoinApiContext, Page } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { getFromNode, postToNode } from '../node/ask-node.ts'

/** What one contract of a transaction says. Addresses are hexadecimal. */
const contractValue = z.object({
  owner_address: z.string(),
  to_address: z.string().nullish(),
  receiver_address: z.string().nullish(),
  contract_address: z.string().nullish(),
  asset_name: z.string().nullish(),
  amount: exactNumber.nullish(),
  /** TRX that go to the contract. */
  call_value: exactNumber.nullish(),
  frozen_balance: exactNumber.nullish(),
  unfreeze_balance: exactNumber.nullish(),
  balance: exactNumber.nullish(),
  /** Only shown: without them, the transaction still tells what it cost. */
  votes: z
    .array(z.object({ vote_address: z.string(), vote_count: z.number() }))
    .nullish()
    .catch(null),
})
export type ContractValue = z.infer<typeof contractValue>

/** As the indexer lists them for an address. */
export const transactionRecord = z.object({
  txID: z.string(),
  blockNumber: z.number(),
  /** Milliseconds since 1970. */
  block_timestamp: z.number(),
  ret: z
    .array(z.object({ contractRet: z.string().nullish(), fee: exactNumber.nullish() }).nullable())
    .nullish(),
  raw_data: z.object({
    /** In hexadecimal. */
    data: z.string().nullish(),
    contract: z.array(
      z.object({ type: z.string(), parameter: z.object({ value: contractValue }) }),
    ),
  }),
})
export type TransactionRecord = z.infer<typeof transactionRecord>

/** A movement of a token that is a contract, whoever caused it. */
export const tokenTransferRecord = z.object({
  transaction_id: z.string(),
  /** Anyone can write a contract of which the indexer tells nothing: no token is known by that. */
  token_info: z.object({ address: z.string().nullish() }).nullish(),
  block_timestamp: z.number(),
  from: z.string(),
  to: z.string(),
  type: z.string().nullish(),
  value: exactNumber,
})
export type TokenTransferRecord = z.infer<typeof tokenTransferRecord>

/** TRX that a contract has sent. */
export const contractPaymentRecord = z.object({
  internal_tx_id: z.string(),
  tx_id: z.string(),
  block_timestamp: z.number(),
  from_address: z.string(),
  to_address: z.string(),
  data: z
    .object({
      /** Of TRX under "_"; a token stands under its number. */
      call_value: z.object({ _: exactNumber.nullish() }).nullish(),
      /** It was taken back, with all else that the contract did. Not every indexer says so. */
      rejected: z.boolean().nullish(),
    })
    .nullish(),
})
export type ContractPaymentRecord = z.infer<typeof contractPaymentRecord>

export type RecordQuery = {
  cursor?: string | undefined
  /** Milliseconds since 1970. */
  minTime: number
  order?: 'asc' | 'desc' | undefined
  limit?: number | undefined
}

/** The indexer's own limit. */
export const LARGEST_PAGE = 200

const answer = z.object({
  data: z.array(z.unknown()),
  meta: z.object({ fingerprint: z.string().nullish() }).nullish(),
})

/** Transactions, and what contracts have paid. */
export const fetchTransactions = (context: CoinApiContext, address: string, query: RecordQuery) =>
  fetchRecords(context, `/v1/accounts/${address}/transactions`, query)

export const fetchTokenTransfers = (context: CoinApiContext, address: string, query: RecordQuery) =>
  fetchRecords(context, `/v1/accounts/${address}/transactions/trc20`, query)

/** Unverified: no real answer was at hand. An indexer without this list is none the worse. */
export const fetchContractPayments = async (
  context: CoinApiContext,
  address: string,
  query: RecordQuery,
): Promise<Page<unknown>> =>
  (await findOnService(
    fetchRecords(context, `/v1/accounts/${address}/internal-transactions`, query),
  )) ?? { items: [] }

async function fetchRecords(
  context: CoinApiContext,
  path: string,
  { cursor, minTime, order = 'desc', limit = LARGEST_PAGE }: RecordQuery,
): Promise<Page<unknown>> {
  const params = {
    limit,
    min_timestamp: minTime,
    order_by: `block_timestamp,${order}`,
    fingerprint: cursor,
  }
  const { data, meta } = answer.parse(await getFromNode(context, path, params))
  return { items: data, ...(meta?.fingerprint && { next: meta.fingerprint }) }
}

/** What came of a transaction; empty until a block has it, and where the node keeps no old ones. */
export const receipt = z.object({
  blockNumber: z.number().nullish(),
  /** "FAILED", or missing. */
  result: z.string().nullish(),
  /** What was claimed. */
  withdraw_amount: exactNumber.nullish(),
  unfreeze_amount: exactNumber.nullish(),
})
export type Receipt = z.infer<typeof receipt>

export const fetchReceipt = async (context: CoinApiContext, hash: string): Promise<Receipt> =>
  receipt.parse(await postToNode(context, '/wallet/gettransactioninfobyid', { value: hash }))
