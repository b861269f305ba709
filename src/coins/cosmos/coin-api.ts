import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { isCosmosAddress } from './address.ts'
import { getCosmosBalances } from './history/balances.ts'
import { listOperations } from './history/list-operations.ts'
import { findAccount, getLatestBlock } from './node/ask-node.ts'
import { getStakes } from './staking/stakes.ts'
import { getValidators } from './staking/validators.ts'
import { broadcast, hashSigned, hasTransaction } from './transaction/broadcast.ts'
import { combine, craftTransaction } from './transaction/craft-transaction.ts'
import { estimateFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const cosmosApi: CoinApi = {
  ...createBaseCoinApi(),
  lastBlock: getLatestBlock,
  getBalance: withoutOptions(getCosmosBalances),
  getAccountInfo: async (context, address) => ({
    type: 'cosmos',
    sequence: Number((await findAccount(context, address))?.sequence ?? 0),
  }),
  getNextSequence: async (context, address) =>
    (await findAccount(context, address))?.sequence ?? 0n,
  listOperations,
  getStakes: async (context, address) => ({ items: await getStakes(context, address) }),
  getValidators: (context, { cursor } = {}) => getValidators(context, cursor),
  validateAddress: ({ currencyId }, address) => isCosmosAddress(address, currencyId),
  estimateFees,
  validateIntent,
  craftTransaction,
  combine: ({ currencyId }, transaction, signatures, options) =>
    combine(currencyId, transaction, signatures, options),
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  hasTransaction,
}
