import { createBaseCoinApi } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { isAleoAddress } from './address.ts'
import { getPublicBalances, readCoins } from './history/balances.ts'
import { listPublicOperations } from './history/list-operations.ts'
import { getBlock } from './node/ask-node.ts'
import { listValidators } from './staking/validators.ts'
import { broadcast, findBroadcast, hashSigned } from './transaction/broadcast.ts'
import { type AleoIntent, craftTransaction, estimateFee } from './transaction/craft-transaction.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const aleoApi: CoinApi<AleoIntent> = {
  ...createBaseCoinApi(),
  lastBlock: ({ currencyId }) => getBlock(currencyId),
  getBlockInfo: ({ currencyId }, height) => getBlock(currencyId, height),
  getBalance: getPublicBalances,
  listOperations: ({ currencyId }, address, options) =>
    listPublicOperations(currencyId, address, options),
  getStakes: async (context, address) => ({ items: (await readCoins(context, address)).stakes }),
  getValidators: ({ currencyId }) => listValidators(currencyId),
  validateAddress: (_context, address) => isAleoAddress(address),
  estimateFees: ({ currencyId }, { type }) => ({ value: estimateFee(currencyId, type) }),
  validateIntent,
  craftTransaction,
  // The signer has put it together: the fee names the payment, and so is signed after it.
  combine: (_context, _unsigned, [signed = '']) => signed,
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  findBroadcast,
}
