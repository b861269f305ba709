import type { CoinApiContext, Page } from '#core/model/coin-api.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { getFromNode, type NodeNumber, postToNode } from '../node/ask-node.ts'

/** What one contract of a transaction says. Addresses are hexadecimal. */
export type ContractValue = {
  owner_address: string
  to_address?: string
  receiver_address?: string
  contract_address?: string
  asset_name?: string
  amount?: NodeNumber
  /** TRX that go to the contract. */
  call_value?: NodeNumber
  data?: string
  frozen_balance?: NodeNumber
  unfreeze_balance?: NodeNumber
  balance?: NodeNumber
  resource?: string
  votes?: { vote_address: string; vote_count: number }[]
}

/** As the indexer lists them for an address. */
export type TransactionRecord = {
  txID: string
  blockNumber: number
  /** Milliseconds since 1970. */
  block_timestamp: number
  ret?: { contractRet?: string; fee?: NodeNumber }[]
  raw_data: {
    /** In hexadecimal. */
    data?: string
    contract: { type: string; parameter: { value: ContractValue } }[]
  }
}

/** A movement of a token that is a contract, whoever caused it. */
export type TokenTransferRecord = {
  transaction_id: string
  token_info: { address: string }
  block_timestamp: number
  from: string
  to: string
  type?: string
  value: string
}

/** TRX that a contract has sent. */
export type ContractPaymentRecord = {
  internal_tx_id: string
  tx_id: string
  block_timestamp: number
  from_address: string
  to_address: string
  data?: {
    /** Of TRX under "_"; a token stands under its number. */
    call_value?: { _?: NodeNumber }
    /** It was taken back, with all else that the contract did. */
    rejected?: boolean
  }
}

export type RecordQuery = {
  cursor?: string | undefined
  /** Milliseconds since 1970. */
  minTime: number
  order?: 'asc' | 'desc' | undefined
  limit?: number | undefined
}

/** The indexer's own limit. */
export const LARGEST_PAGE = 200

type Answer<Item> = { data?: Item[]; meta?: { fingerprint?: string } }

export const fetchTransactions = (context: CoinApiContext, address: string, query: RecordQuery) =>
  fetchRecords<TransactionRecord | ContractPaymentRecord>(
    context,
    `/v1/accounts/${address}/transactions`,
    query,
  )

/** Anyone can write a contract of which the indexer tells nothing: no token is known by that. */
export async function fetchTokenTransfers(
  context: CoinApiContext,
  address: string,
  query: RecordQuery,
): Promise<Page<TokenTransferRecord>> {
  const path = `/v1/accounts/${address}/transactions/trc20`
  const page = await fetchRecords<TokenTransferRecord>(context, path, query)
  return { ...page, items: page.items.filter(({ token_info }) => token_info?.address) }
}

/** Unverified: no real answer was at hand. An indexer without this list is none the worse. */
export const fetchContractPayments = async (
  context: CoinApiContext,
  address: string,
  query: RecordQuery,
): Promise<Page<ContractPaymentRecord>> =>
  (await findOnService(
    fetchRecords<ContractPaymentRecord>(
      context,
      `/v1/accounts/${address}/internal-transactions`,
      query,
    ),
  )) ?? { items: [] }

async function fetchRecords<Item>(
  context: CoinApiContext,
  path: string,
  { cursor, minTime, order = 'desc', limit = LARGEST_PAGE }: RecordQuery,
): Promise<Page<Item>> {
  const { data = [], meta } = await getFromNode<Answer<Item>>(context, path, {
    limit,
    min_timestamp: minTime,
    order_by: `block_timestamp,${order}`,
    fingerprint: cursor,
  })
  return { items: data, ...(meta?.fingerprint && { next: meta.fingerprint }) }
}

/** What came of a transaction; nothing until a block has it. */
export type Receipt = {
  blockNumber?: number
  /** What was claimed. */
  withdraw_amount?: NodeNumber
  unfreeze_amount?: NodeNumber
}

export const fetchReceipt = (context: CoinApiContext, hash: string): Promise<Receipt> =>
  postToNode(context, '/wallet/gettransactioninfobyid', { value: hash })
