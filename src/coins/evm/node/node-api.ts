import type { BroadcastConfig } from '#core/model/sign-events.ts'
import type { FeeData, FeesStrategy, TransactionType } from '../transaction.ts'

// Amounts are in the chain's smallest unit, addresses in their mixed-case form, data in hexadecimal.

export type Erc20Transfer = {
  asset: { type: 'erc20'; assetReference: string }
  from: string
  to: string
  value: bigint
}

type Outcome = {
  hash: string
  gasUsed: bigint
  /** What was paid for each unit of gas. */
  gasPrice: bigint
  /** 1 for success, 0 for failure; null when the node does not say. */
  status: number | null
  type?: number
  /** What a rollup charged for the data, beside the gas. */
  l1Fee?: bigint
  /** The contract that the transaction created. */
  contractAddress?: string
  erc20Transfers: Erc20Transfer[]
}
export type NodeReceipt = Outcome

export type NodeTransaction = Outcome & {
  /** Absent while the transaction is pending. */
  blockHeight?: number
  blockHash?: string
  nonce: number
  gasLimit?: bigint
  value: bigint
  from: string
  to?: string
  /** Left out when there is none. */
  input?: string
}

export type NodeBlockTransaction = {
  hash: string
  value: bigint
  from: string
  to?: string
  input?: string
  gasPrice: bigint
  gasLimit?: bigint
  nonce?: number
}

export type NodeBlock = {
  hash: string
  height: number
  /** Milliseconds. */
  timestamp: number
  /** Empty when the source gives none. */
  parentHash: string
  transactionHashes?: string[]
  /** Only when asked for. */
  transactions?: NodeBlockTransaction[]
}

/** One step of what a transaction did. Those that call nothing are kept for what lies below them. */
export type CallTrace = {
  transactionHash: string
  /** The place in the tree of calls: empty for the transaction itself. */
  traceAddress: number[]
  failed: boolean
  /** `type` is in lower case, such as "call" or "delegatecall". */
  call?: { type: string; from: string; to: string; value: bigint }
}

/** They run the code of another contract, which gets no coins by it. */
export const EXCLUDED_CALL_TYPES = ['delegatecall', 'staticcall', 'callcode']

export type ContractCall = { to: string; data: string; block?: number | string }
export type GasRequest = { recipient?: string; amount: bigint; data?: Uint8Array }

export type TransactionState = 'unknown' | 'pending' | 'confirmed'

/** All that is read from a chain beside the history, and the way to send to it. */
export type NodeApi = {
  call(call: ContractCall): Promise<string>
  getBlockByHeight(height: number | 'latest', withTransactions?: boolean): Promise<NodeBlock>
  getCoinBalance(address: string): Promise<bigint>
  getTokenBalance(address: string, contract: string): Promise<bigint>
  /** By contract in lower case, in few requests. Contracts that do not answer are missing. */
  getTokenBalances(address: string, contracts: string[]): Promise<Map<string, bigint>>
  getTokenAllowance(owner: string, spender: string, contract: string): Promise<bigint>
  getTransactionCount(address: string): Promise<number>
  /** Fails for one that no block holds. */
  getTransaction(hash: string): Promise<NodeTransaction>
  getTransactionState(hash: string): Promise<TransactionState>
  getGasEstimation(sender: string, request: GasRequest): Promise<bigint>
  getFeeData(options: { type: TransactionType; feesStrategy?: FeesStrategy }): Promise<FeeData>
  /** Gives the hash. Never repeated. */
  broadcastTransaction(signed: string, options?: BroadcastConfig): Promise<string>
  /** What rollups charge for the data of a transaction; 0 on all other chains. */
  getOptimismAdditionalFees(serialized: string): Promise<bigint>
  getScrollAdditionalFees(serialized: string): Promise<bigint>

  // Not every node has these.
  getBlockReceipts?(height: number | 'latest'): Promise<NodeReceipt[]>
  traceBlockErigon?(height: number): Promise<CallTrace[]>
  traceBlockGeth?(height: number): Promise<CallTrace[]>
}
