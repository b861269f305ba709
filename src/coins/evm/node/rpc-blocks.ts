import { z } from 'zod'
import { safeEip55 } from '../address.ts'
import { hasCalldata } from '../calldata.ts'
import type { Logger } from '../config.ts'
import { RpcMethodUnsupportedError } from '../errors.ts'
import { decodeErc20TransfersFromLogs } from './erc20-transfers.ts'
import type {
  NodeBlock,
  NodeBlockTransaction,
  NodeReceipt,
  NodeTransaction,
  TransactionState,
} from './node-api.ts'
import { numericText, receiptSchema, safeInteger } from './node-shapes.ts'
import { ask, isUnsupportedMethod, type RpcClient } from './rpc-client.ts'

const addressText = z.string().regex(/^0x[0-9a-f]{40}$/i)

const transactionSchema = z.object({
  hash: z.string(),
  from: addressText,
  to: addressText.nullish(),
  value: numericText,
  input: z.string().nullish(),
  gas: numericText.nullish(),
  gasPrice: numericText.nullish(),
  maxFeePerGas: numericText.nullish(),
  nonce: safeInteger.nullish(),
  type: safeInteger.nullish(),
  blockNumber: safeInteger.nullish(),
  blockHash: z.string().nullish(),
})

const blockSchema = z.object({
  hash: z.string().nullish(),
  number: safeInteger.nullish(),
  timestamp: safeInteger,
  parentHash: z.string().default(''),
  transactions: z.array(z.unknown()).nullish(),
})

export async function getRpcBlock(
  client: RpcClient,
  height: number | 'latest',
  logger: Logger,
  withTransactions = false,
): Promise<NodeBlock> {
  const answer = await ask(client, 'eth_getBlockByNumber', [toTag(height), withTransactions])
  return readBlock(answer, height, logger, withTransactions)
}

/** As nodes answer it. */
export function readBlock(
  answer: unknown,
  height: number | 'latest',
  logger: Logger,
  withTransactions = false,
): NodeBlock {
  if (!answer) throw new Error(`Block ${height} not found`)
  const { hash, number, timestamp, parentHash, transactions } = blockSchema.parse(answer)
  if (!hash || /^0x0*$/.test(hash)) throw new Error(`Block ${height} is missing hash`)
  if (height !== 'latest' && number !== height)
    throw new Error(`The node gave block ${number} for block ${height}`)

  const block = { hash, height: number ?? 0, timestamp: timestamp * 1000, parentHash }
  if (!transactions) return block
  if (withTransactions) {
    const read = transactions.map((one, index) => readBlockTransaction(one, index, height, logger))
    return { ...block, transactions: read, transactionHashes: read.map(one => one.hash) }
  }
  return {
    ...block,
    transactionHashes: transactions.map((one, index) => {
      if (typeof one === 'string') return one
      throw new TypeError(`Block ${height} contains malformed transaction hash at index ${index}`)
    }),
  }
}

function readBlockTransaction(
  value: unknown,
  index: number,
  height: number | 'latest',
  logger: Logger,
): NodeBlockTransaction {
  const { data } = transactionSchema.safeParse(value)
  if (!data)
    throw new Error(`Block ${height} contains malformed prefetched transaction at index ${index}`)
  const { hash, gas, nonce, gasPrice, maxFeePerGas } = data
  return {
    hash,
    ...describeTransfer(data, logger),
    gasPrice: gasPrice ?? maxFeePerGas ?? 0n,
    gasLimit: gas ?? undefined,
    nonce: nonce ?? undefined,
  }
}

function describeTransfer(
  { from, to, value, input }: z.infer<typeof transactionSchema>,
  logger: Logger,
) {
  return {
    value,
    from: safeEip55(from, logger),
    ...(to && { to: safeEip55(to, logger) }),
    ...(hasCalldata(input) && { input }),
  }
}

const RECEIPTS = 'eth_getBlockReceipts'

export async function getRpcBlockReceipts(
  client: RpcClient,
  height: number | 'latest',
  logger: Logger,
): Promise<NodeReceipt[]> {
  const answer = await ask(client, RECEIPTS, [toTag(height)]).catch(rawError => {
    if (!isUnsupportedMethod(rawError)) throw rawError
    const message = `${RECEIPTS} is not supported by this RPC provider`
    throw new RpcMethodUnsupportedError(message, { method: RECEIPTS, rawError })
  })
  if (!Array.isArray(answer)) throw new Error(`Invalid ${RECEIPTS} response`)
  return answer.map((receipt, index) => {
    const { data } = receiptSchema.safeParse(receipt)
    if (!data) throw new Error(`Malformed ${RECEIPTS} response at index ${index}`)
    return readReceipt(data, logger)
  })
}

function readReceipt(receipt: z.infer<typeof receiptSchema>, logger: Logger): NodeReceipt {
  const { transactionHash, gasUsed, effectiveGasPrice, gasPrice, status } = receipt
  const { type, l1Fee, contractAddress, logs } = receipt
  return {
    hash: transactionHash,
    gasUsed,
    gasPrice: effectiveGasPrice ?? gasPrice ?? 0n,
    status,
    erc20Transfers: decodeErc20TransfersFromLogs(logs, logger),
    ...(contractAddress?.startsWith('0x') && { contractAddress }),
    type: type ?? undefined,
    l1Fee: l1Fee ?? undefined,
  }
}

export async function getRpcTransaction(
  client: RpcClient,
  hash: string,
  logger: Logger,
): Promise<NodeTransaction> {
  const [transaction, receipt] = await Promise.all([
    ask(client, 'eth_getTransactionByHash', [hash]),
    ask(client, 'eth_getTransactionReceipt', [hash]),
  ])
  return readTransaction(transaction, receipt, logger)
}

/** Both as nodes answer them. */
export function readTransaction(
  transaction: unknown,
  receipt: unknown,
  logger: Logger,
): NodeTransaction {
  const sent = transactionSchema.safeParse(transaction).data
  const outcome = receiptSchema.safeParse(receipt).data
  const isOne = sent?.hash.toLowerCase() === outcome?.transactionHash.toLowerCase()
  if (!sent || !outcome || !isOne) throw new Error('Transaction or receipt not found')
  const result = readReceipt(outcome, logger)
  return {
    ...result,
    hash: sent.hash,
    gasPrice: result.gasPrice || (sent.gasPrice ?? 0n),
    type: result.type ?? sent.type ?? undefined,
    blockHeight: sent.blockNumber ?? undefined,
    blockHash: sent.blockHash ?? undefined,
    nonce: sent.nonce ?? 0,
    gasLimit: sent.gas ?? undefined,
    ...describeTransfer(sent, logger),
  }
}

export async function getRpcTransactionState(
  client: RpcClient,
  hash: string,
): Promise<TransactionState> {
  const answer = await ask(client, 'eth_getTransactionByHash', [hash])
  if (!answer) return 'unknown'
  const { blockNumber } = transactionSchema.parse(answer)
  return typeof blockNumber === 'number' ? 'confirmed' : 'pending'
}

export function toTag(height: number | string): string {
  return typeof height === 'number' ? `0x${height.toString(16)}` : height
}
