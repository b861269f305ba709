import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { isValidNearAddress, keyOfImplicitAccount } from './address.ts'
import { getNearBalances } from './history/balances.ts'
import { listOperations } from './history/list-operations.ts'
import { getBlockHeaderAtHeight, getFinalBlockHeader, getNearAccessKey } from './node/ask-node.ts'
import { getValidators } from './staking/validators.ts'
import { broadcast, findBroadcast, hashSigned, isDisplaced } from './transaction/broadcast.ts'
import { combine, craftTransaction } from './transaction/craft-transaction.ts'
import { estimateFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const nearApi: CoinApi = {
  ...createBaseCoinApi(),
  lastBlock: getFinalBlockHeader,
  getBlockInfo: getBlockHeaderAtHeight,
  getBalance: withoutOptions(getNearBalances),
  listOperations,
  getStakes: async (context, address) => ({
    items: (await getNearBalances(context, address)).flatMap(({ stake }) => stake ?? []),
  }),
  getValidators: (context, { cursor } = {}) => getValidators(context, cursor),
  // The device's accounts have no names: their ids are their keys.
  getNextSequence: async (context, address) =>
    (await getNearAccessKey(context, address, keyOfImplicitAccount(address))).nonce + 1n,
  validateAddress: (_context, address) => isValidNearAddress(address),
  estimateFees,
  validateIntent,
  craftTransaction,
  combine: (_context, unsigned, signatures) => combine(unsigned, signatures),
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  findBroadcast,
  isDisplaced,
}
