import { createBaseCoinApi } from '#core/generic-bridge/coin-api-defaults.ts'
import { readTogether } from '#core/generic-bridge/reading/chain-balances.ts'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { CoinApi, CoinApiContext, Stake } from '#core/model/coin-api.ts'
import { isAddress } from './address.ts'
import { type EvmCurrencyConfig, type Logger, readEvmConfig } from './config.ts'
import { type Coins, getEvmBalance } from './history/balances.ts'
import { describeBlock, getEvmBlock } from './history/blocks/blocks.ts'
import type { ExplorerApi } from './history/explorer-api.ts'
import { getExplorerApi } from './history/get-explorer-api.ts'
import type { EvmIntent } from './intent.ts'
import { callContract } from './node/call-contract.ts'
import { getNodeApi } from './node/get-node-api.ts'
import type { NodeApi } from './node/node-api.ts'
import { callSeparately, decimalsCall, readAmount } from './node/token-reads.ts'
import { countsStakes } from './staking/contracts/staking-config.ts'
import { fetchStakes, fetchValidators } from './staking/reads/staking-reads.ts'
import { combineEvmTransaction, getTransactionHash } from './transaction/combine.ts'
import { craftEvmTransaction } from './transaction/craft-transaction.ts'
import { estimateEvmFees } from './transaction/estimate-fees.ts'
import { encodeErc20Transfer } from './transaction/prepare-call.ts'
import { validateEvmIntent } from './transaction/validate-intent.ts'
import { isValidEvmAddressOrEns } from './valid-address.ts'

export type EvmCoinApi = CoinApi<EvmIntent> & {
  /** Asks a contract; nothing happens on the chain. */
  call(context: CoinApiContext, request: unknown): Promise<string>
}

/** Every EVM chain. It keeps nothing: the context says which chain is meant. */
export const evmCoinApi: EvmCoinApi = {
  ...createBaseCoinApi(),
  lastBlock: async context => {
    const { node } = await openChain(context)
    return describeBlock(await node.getBlockByHeight('latest'))
  },
  getBlockInfo: async (context, height) => {
    const { node } = await openChain(context)
    return describeBlock(await node.getBlockByHeight(height))
  },
  getBlock: async (context, height) => getEvmBlock(await openChain(context), height),

  getBalance: async (context, address, options) =>
    getEvmBalance(await openChain(context), address, () => readCoins(context, address), options),
  async listOperations(context, address, { minHeight, cursor, order, limit }) {
    const { config, logger, explorer } = await openChain(context)
    const request = { address, firstBlock: minHeight, cursor, limit, order }
    const page = await explorer.getOperations(config, logger, request)
    const { lastCoinOperations, lastTokenOperations, nextPagingToken } = page
    const { lastNftOperations, lastInternalOperations } = page
    return {
      items: [
        ...lastCoinOperations,
        ...lastTokenOperations,
        ...lastNftOperations,
        ...lastInternalOperations,
      ],
      ...(nextPagingToken && { next: nextPagingToken }),
    }
  },
  async getStakes(context, address) {
    const chain = await openChain(context)
    const isCounted = countsStakes(chain.config)
    return {
      items: isCounted
        ? (await readCoins(context, address)).bound
        : await readStakes(chain, address),
    }
  },
  async getValidators(context, { cursor } = {}) {
    const { config, logger } = await openChain(context)
    return fetchValidators(config, logger, cursor)
  },
  async getNextSequence(context, address) {
    const { node } = await openChain(context)
    return BigInt(await node.getTransactionCount(address))
  },

  async getTokenDecimals(context, { assetReference: to = '' }) {
    const { node } = await openChain(context)
    const [answer] = await callSeparately(node.call, [{ to, data: decimalsCall }])
    const decimals = readAmount(answer)
    return decimals === undefined ? undefined : Number(decimals)
  },
  validateAddress: (_context, address) => isValidEvmAddressOrEns(address),
  estimateFees: estimateEvmFees,
  validateIntent: async (context, intent, balances, { customFees } = {}) =>
    validateEvmIntent(await openChain(context), intent, balances, customFees),
  craftTransactionData(_context, { asset, recipient, amount }) {
    // A stake's data needs the chain, and is made when the transaction is.
    if (asset.type === 'native' || !isAddress(recipient)) return { type: 'none' }
    return { type: 'buffer', value: encodeErc20Transfer(recipient, amount) }
  },
  craftTransaction: craftEvmTransaction,
  combine: (_context, unsigned, signatures, { pubkey } = {}) =>
    combineEvmTransaction(unsigned, signatures, pubkey),

  async broadcast(context, signed, { broadcastConfig } = {}) {
    const { node } = await openChain(context)
    return node.broadcastTransaction(signed, broadcastConfig)
  },
  hashOf: (_context, signed) => getTransactionHash(signed),
  hasTransaction,
  async getTransaction(context, hash) {
    const { node } = await openChain(context)
    return node.getTransaction(hash)
  },
  call: async (context, request) => callContract((await openChain(context)).node, request),
}

async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  const { node } = await openChain(context)
  return (await node.getTransactionState(hash)) !== 'unknown'
}

/** The free coins, and what is staked: the balance and the list of stakes are made of one answer. */
const readCoins = shareReads(async (context, address): Promise<Coins> => {
  const chain = await openChain(context)
  const readFree = () => chain.node.getCoinBalance(address)
  return countsStakes(chain.config)
    ? readTogether(readFree, () => readStakes(chain, address))
    : { free: await readFree(), bound: [] }
})

function readStakes({ config, logger, explorer }: OpenChain, address: string): Promise<Stake[]> {
  const readHistory = async () =>
    (await explorer.getOperations(config, logger, { address })).lastCoinOperations
  return fetchStakes(config, address, logger, readHistory)
}

export type OpenChain = {
  config: EvmCurrencyConfig
  logger: Logger
  node: NodeApi
  explorer: ExplorerApi
}

async function openChain(context: CoinApiContext): Promise<OpenChain> {
  const config = await readEvmConfig(context)
  const { logger } = context
  return { config, logger, node: getNodeApi(config, logger), explorer: getExplorerApi(config) }
}
