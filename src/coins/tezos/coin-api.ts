import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { isTezosAddress } from './address.ts'
import { getTezosBalances } from './history/balances.ts'
import { getBlock } from './history/blocks.ts'
import { listOperations } from './history/list-operations.ts'
import { findAccount, getBlockInfo, getLatestBlock } from './node/ask-indexer.ts'
import { getValidators } from './staking/bakers.ts'
import { getStakes } from './staking/stakes.ts'
import { readToken } from './tokens.ts'
import { broadcast, hashSigned, hasTransaction } from './transaction/broadcast.ts'
import { craftRawOperations } from './transaction/craft-raw-operations.ts'
import { combine, craftTransaction } from './transaction/craft-transaction.ts'
import { estimateFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

/** Counters are read while a transaction is made: the chain takes one after the other. */
export const tezosApi: CoinApi = {
  ...createBaseCoinApi(),
  lastBlock: getLatestBlock,
  getBlock,
  getBlockInfo,
  getBalance: withoutOptions(getTezosBalances),
  getAccountInfo: async (context, address) => ({
    type: 'tezos',
    revealed: (await findAccount(context, address))?.revealed ?? false,
  }),
  getTokenDecimals: async (context, asset) => (await readToken(context, asset)).decimals,
  listOperations,
  getStakes: async (context, address) => ({ items: await getStakes(context, address) }),
  getValidators: (context, { cursor } = {}) => getValidators(context, cursor),
  validateAddress: (_context, address) => isTezosAddress(address),
  estimateFees,
  validateIntent,
  craftTransaction,
  craftRawTransaction: craftRawOperations,
  combine: (_context, transaction, signatures) => combine(transaction, signatures),
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  hasTransaction,
}
