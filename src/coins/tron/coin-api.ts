import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { isTronAddress } from './address.ts'
import { getTronBalances } from './history/balances.ts'
import { getBlock } from './history/blocks.ts'
import { listOperations } from './history/list-operations.ts'
import type { TronIntent } from './intent.ts'
import { fetchBlock } from './node/blocks.ts'
import { getTokenDecimals } from './node/token-decimals.ts'
import { fetchRepresentatives } from './staking/representatives.ts'
import { computeTronResources } from './staking/resources.ts'
import { broadcast, combine, hashSigned, hasTransaction } from './transaction/broadcast.ts'
import { craftRawTransaction, craftTransaction } from './transaction/craft-transaction.ts'
import { listFeeOptions } from './transaction/energy-rent/rent-offer.ts'
import { estimateFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const tronApi: CoinApi<TronIntent> = {
  ...createBaseCoinApi(),
  lastBlock: context => fetchBlock(context),
  getBlockInfo: fetchBlock,
  getBlock,
  getBalance: withoutOptions(getTronBalances),
  getAccountInfo: async (context, address) => ({
    type: 'tron',
    ...(await computeTronResources(context, address)),
  }),
  listOperations,
  getValidators: async context => ({ items: await fetchRepresentatives(context) }),
  getTokenDecimals,
  validateAddress: (_context, address) => isTronAddress(address),
  listFeeOptions,
  estimateFees,
  validateIntent,
  craftTransactionData: (_context, { data }) => data ?? { type: 'tron' },
  craftTransaction,
  craftRawTransaction,
  combine: (_context, transaction, signatures) => combine(transaction, signatures),
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  hasTransaction,
}
