import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { isAddressOf } from './address.ts'
import { hasStaking } from './config.ts'
import { getBalances } from './history/balances.ts'
import { listOperations } from './history/list-operations.ts'
import type { PolkadotIntent } from './intent.ts'
import { getBlockInfo } from './node/ask-node.ts'
import { getAccountInfo } from './staking/resources.ts'
import { getValidators } from './staking/validators.ts'
import { broadcast, hashSigned, hasTransaction } from './transaction/broadcast.ts'
import { combine, craftTransaction, getNextSequence } from './transaction/craft-transaction.ts'
import { estimateFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const polkadotApi: CoinApi<PolkadotIntent> = {
  ...createBaseCoinApi(),
  lastBlock: context => getBlockInfo(context),
  getBlockInfo,
  getBalance: withoutOptions(getBalances),
  getAccountInfo,
  listOperations,
  getValidators: async context => ({
    items: hasStaking(context.currencyId) ? await getValidators(context) : [],
  }),
  getNextSequence,
  validateAddress: ({ currencyId }, address) => isAddressOf(currencyId, address),
  estimateFees,
  validateIntent,
  craftTransaction,
  combine,
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  hasTransaction,
}
