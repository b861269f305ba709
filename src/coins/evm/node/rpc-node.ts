import { bytesToHex } from '@noble/hashes/utils.js'
import { keccak256 } from 'viem'
import { z } from 'zod'
import { withHexPrefix } from '#core/encoding/hex.ts'
import { isHttpError, isOutage } from '#core/network/network-errors.ts'
import { toPlainAddress } from '../address.ts'
import type { EvmCurrencyConfig, Logger } from '../config.ts'
import { GasEstimateUnavailableError } from '../errors.ts'
import { createDataFeeReads } from './data-fees.ts'
import type { ContractCall, GasRequest, NodeApi } from './node-api.ts'
import { numericText } from './node-shapes.ts'
import {
  getRpcBlock,
  getRpcBlockReceipts,
  getRpcTransaction,
  getRpcTransactionState,
  toTag,
} from './rpc-blocks.ts'
import { ask, type RpcClient, withRpcApi } from './rpc-client.ts'
import { getRpcFeeData } from './rpc-fees.ts'
import { traceBlockErigon, traceBlockGeth } from './rpc-traces.ts'
import {
  callSeparately,
  callThroughMulticall,
  encodeAllowance,
  encodeBalanceOf,
  readAmount,
  readTokenBalances,
} from './token-reads.ts'

/** The chain through a JSON-RPC node. */
export function createRpcNodeApi(config: EvmCurrencyConfig, logger: Logger): NodeApi {
  const run = <Result>(job: (client: RpcClient) => Promise<Result>) => withRpcApi(config, job)
  const call = ({ to, data, block = 'latest' }: ContractCall) =>
    run(async client => String(await ask(client, 'eth_call', [{ to, data }, toTag(block)])))
  const readNumber = (method: string, params: unknown[]) =>
    run(async client => numericText.parse(await ask(client, method, params)))
  const callForAmount = async (contract: string, data: string) => {
    const amount = readAmount(await call({ to: contract, data }))
    if (amount === undefined) throw new Error(`${contract} does not answer as a token does`)
    return amount
  }
  const { multicall } = config

  return {
    call,
    getBlockByHeight: (height, withTransactions) =>
      run(client => getRpcBlock(client, height, logger, withTransactions)),
    getCoinBalance: address => readNumber('eth_getBalance', [address, 'latest']),
    getTokenBalance: (address, contract) => callForAmount(contract, encodeBalanceOf(address)),
    getTokenBalances: (address, contracts) =>
      readTokenBalances(address, contracts, calls =>
        multicall ? callThroughMulticall(call, multicall, calls) : callSeparately(call, calls),
      ),
    getTokenAllowance: (owner, spender, contract) =>
      callForAmount(contract, encodeAllowance(owner, spender)),
    // With those that still wait: another wallet with the same keys may have sent them.
    getTransactionCount: async address =>
      Number(await readNumber('eth_getTransactionCount', [address, 'pending'])),
    getTransaction: hash => run(client => getRpcTransaction(client, hash, logger)),
    getTransactionState: hash => run(client => getRpcTransactionState(client, hash)),
    getBlockReceipts: height => run(client => getRpcBlockReceipts(client, height, logger)),
    traceBlockErigon: height => run(client => traceBlockErigon(client, height)),
    traceBlockGeth: height => run(client => traceBlockGeth(client, height)),
    getGasEstimation: (sender, request) => estimateRpcGas(config, sender, request, logger),
    getFeeData: ({ type }) => run(client => getRpcFeeData(client, config, type)),
    broadcastTransaction: signed => broadcast(config, signed),
    ...createDataFeeReads(config.chainId, call),
  }
}

async function estimateRpcGas(
  config: EvmCurrencyConfig,
  sender: string,
  { recipient, amount, data }: GasRequest,
  logger: Logger,
): Promise<bigint> {
  const request = {
    ...(recipient && { to: toPlainAddress(recipient) }),
    from: sender.toLowerCase(),
    value: `0x${amount.toString(16)}`,
    ...(data && { data: `0x${bytesToHex(data)}` }),
  }
  try {
    const estimate = (client: RpcClient) => ask(client, 'eth_estimateGas', [request])
    return numericText.parse(await withRpcApi(config, estimate, { retries: 0 }))
  } catch (error) {
    logger('error', 'EVM Family: Gas Estimation Error', error)
    if (isOutage(error)) throw error
    throw new GasEstimateUnavailableError(undefined, {}, { cause: error })
  }
}

const name = z.string().startsWith('0x')

async function broadcast(config: EvmCurrencyConfig, signed: string): Promise<string> {
  const serialized = withHexPrefix(signed)
  const send = (client: RpcClient) => ask(client, 'eth_sendRawTransaction', [serialized])
  try {
    return name.parse(await withRpcApi(config, send, { retries: 0 }))
  } catch (error) {
    // The bridge itself looks for what the network may have lost.
    if (isHttpError(error)) throw error
    // A node refuses what it has already, perhaps from a service before it that asked twice.
    const hash = keccak256(serialized)
    const state = await withRpcApi(config, client => getRpcTransactionState(client, hash)).catch(
      () => 'unknown',
    )
    if (state === 'unknown') throw error
    return hash
  }
}
