import { z } from 'zod'
import { findOnService } from '#core/network/network-errors.ts'
import { safeEip55 } from '../address.ts'
import type { EvmCurrencyConfig, Logger, TalisoNodeConfig } from '../config.ts'
import { GasEstimateUnavailableError } from '../errors.ts'
import { DEFAULT_GAS_LIMIT, TransactionType } from '../transaction.ts'
import { createDataFeeReads } from './data-fees.ts'
import { askExplorer } from './explorer-service.ts'
import { talisoGasTracker } from './gas-tracker.ts'
import type { ContractCall, NodeApi, NodeTransaction } from './node-api.ts'
import { numericText, safeInteger } from './node-shapes.ts'
import { createRpcNodeApi } from './rpc-node.ts'
import { encodeAllowance, encodeBalanceOf, readAmount, readTokenBalances } from './token-reads.ts'

const amount = z.union([numericText, z.number().transform(BigInt)])

const transactionSchema = z.object({
  hash: z.string(),
  block: z.object({ height: z.number(), hash: z.string() }).nullish(),
  nonce_value: safeInteger,
  gas_price: amount,
  gas: amount.nullish(),
  gas_used: amount.nullish(),
  value: amount,
  status: z.number().nullish(),
  from: z.string(),
  to: z.string().nullish(),
  transfer_events: z
    .array(z.object({ contract: z.string(), from: z.string(), to: z.string(), count: amount }))
    .nullish(),
})

const blockSchema = z.object({
  hash: z.string(),
  height: z.number(),
  time: z.string(),
  prevHash: z.string().nullish(),
  txs: z.array(z.string()).nullish(),
})

const readsSchema = z.array(
  z.object({ response: z.string().nullish(), error: z.unknown().optional() }),
)

/** The chain through the maker's explorer, and through a node where the explorer has no answer. */
export function createExplorerNodeApi(
  config: EvmCurrencyConfig,
  node: TalisoNodeConfig,
  logger: Logger,
): NodeApi {
  const { explorerId } = node
  const ask = async <Schema extends z.ZodType>(
    schema: Schema,
    path: string,
    request?: Parameters<typeof askExplorer>[3],
  ): Promise<z.infer<Schema>> => schema.parse(await askExplorer(config, explorerId, path, request))
  const readContracts = (calls: ContractCall[]) =>
    ask(readsSchema, 'contract/read', {
      method: 'POST',
      isQuestion: true,
      data: calls.map(({ to, data, block }) => ({
        contract: to.toLowerCase(),
        data,
        ...(block !== undefined && { blockNumber: block }),
      })),
    })
  const call = async (request: ContractCall) => {
    const [answer] = await readContracts([request])
    if (answer?.response) return answer.response
    const error = answer?.error ?? 'empty response'
    const detail = typeof error === 'string' ? error : JSON.stringify(error)
    throw new Error(`EVM call failed on ${explorerId}: ${detail}`)
  }
  const callForAmount = async (contract: string, data: string) => {
    const answer = readAmount(await call({ to: contract, data }))
    if (answer === undefined) throw new Error(`${contract} does not answer as a token does`)
    return answer
  }

  const rpcNode = node.uri ? createRpcNodeApi(config, logger) : undefined

  return {
    ...(rpcNode ? pickOwnMembers(rpcNode) : { getGasEstimation }),
    call,
    async getBlockByHeight(height) {
      const isCurrent = typeof height !== 'number'
      const block = isCurrent
        ? await ask(blockSchema, 'block/current')
        : (await ask(z.array(blockSchema), `block/${height}`))[0]
      if (!block) throw new Error(`Block ${height} not found`)
      return {
        hash: block.hash,
        height: block.height,
        timestamp: new Date(block.time).getTime(),
        parentHash: block.prevHash ?? '',
        transactionHashes: block.txs ?? undefined,
      }
    },
    getCoinBalance: async address =>
      (await ask(z.object({ balance: amount }), `address/${address}/balance`)).balance,
    getTokenBalance: (address, contract) => callForAmount(contract, encodeBalanceOf(address)),
    getTokenBalances: (address, contracts) =>
      readTokenBalances(address, contracts, async calls =>
        calls.length > 0 ? (await readContracts(calls)).map(one => one.response ?? undefined) : [],
      ),
    getTokenAllowance: (owner, spender, contract) =>
      callForAmount(contract, encodeAllowance(owner, spender)),
    getTransactionCount: async address =>
      (await ask(z.object({ nonce: safeInteger }), `address/${address}/nonce`)).nonce,
    getTransaction: async hash =>
      readTransaction(await ask(transactionSchema, `tx/${hash}`), logger),
    async getTransactionState(hash) {
      const transaction = await findOnService(ask(transactionSchema, `tx/${hash}`))
      if (!transaction) return 'unknown'
      return transaction.block ? 'confirmed' : 'pending'
    },
    getFeeData: async ({ type, feesStrategy }) => {
      const useEIP1559 = !config.forceLegacyTransactions && type === TransactionType.eip1559
      const overrideGasTracker = { type: 'taliso' as const, explorerId }
      try {
        const options = await talisoGasTracker.getGasOptions({
          config,
          options: { useEIP1559, overrideGasTracker },
        })
        return options[feesStrategy && feesStrategy !== 'custom' ? feesStrategy : 'medium']
      } catch (error) {
        if (rpcNode) return rpcNode.getFeeData({ type, feesStrategy })
        throw error
      }
    },
    async broadcastTransaction(tx, options) {
      const { mevProtected = false, sponsored = false, source } = options ?? {}
      const { result } = await ask(z.object({ result: z.string() }), 'tx/send', {
        method: 'POST',
        timeout: 60_000,
        data: { tx },
        params: { mevProtected, sponsored },
        headers: source && {
          'X-Taliso-Source-Type': source.type,
          'X-Taliso-Source-Name': source.name,
        },
      })
      return result
    },
    ...createDataFeeReads(config.chainId, call),
  }

  /** Without a node, only what a plain payment needs is known. */
  async function getGasEstimation(
    _sender: string,
    { recipient, data }: { recipient?: string; data?: Uint8Array },
  ) {
    if (!recipient || data?.length) throw new GasEstimateUnavailableError()
    return BigInt(DEFAULT_GAS_LIMIT)
  }
}

function pickOwnMembers(node: NodeApi) {
  const { getGasEstimation, getBlockReceipts, traceBlockErigon, traceBlockGeth } = node
  return { getGasEstimation, getBlockReceipts, traceBlockErigon, traceBlockGeth }
}

function readTransaction(
  transaction: z.infer<typeof transactionSchema>,
  logger: Logger,
): NodeTransaction {
  const { hash, block, gas, to, transfer_events: transfers } = transaction
  return {
    hash,
    blockHeight: block?.height,
    blockHash: block?.hash,
    nonce: transaction.nonce_value,
    gasPrice: transaction.gas_price,
    gasLimit: gas ?? undefined,
    gasUsed: transaction.gas_used ?? 0n,
    value: transaction.value,
    status: transaction.status ?? null,
    from: safeEip55(transaction.from, logger),
    to: safeEip55(to, logger) || undefined,
    erc20Transfers: (transfers ?? []).map(({ contract, from, to, count }) => ({
      asset: { type: 'erc20', assetReference: safeEip55(contract, logger) },
      from: safeEip55(from, logger),
      to: safeEip55(to, logger),
      value: count,
    })),
  }
}
