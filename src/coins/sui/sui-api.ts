import { isValidSuiAddress } from '@mysten/sui/utils'
import {
  createBaseCoinApi,
  getBalanceWithoutOptions,
} from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { getSuiBalances } from './history/balances.ts'
import { getBlock } from './history/blocks.ts'
import { listOperations } from './history/chain-operations.ts'
import { askSuiNode } from './network/sui-node.ts'
import { getStakes } from './staking/stakes.ts'
import { getValidators } from './staking/validators.ts'
import { broadcast } from './transaction/broadcast.ts'
import { craftTransaction } from './transaction/build-transaction.ts'
import { estimateFees } from './transaction/estimate-fees.ts'
import type { SuiIntent } from './transaction/intent.ts'
import { combine } from './transaction/signed-form.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const suiApi: CoinApi<SuiIntent> = {
  ...createBaseCoinApi(),
  lastBlock: context => askSuiNode(context, node => node.getCheckpoint()),
  getBlockInfo: (context, height) => askSuiNode(context, node => node.getCheckpoint(height)),
  getBlock,
  getBalance: (context, address, options) =>
    getBalanceWithoutOptions(() => getSuiBalances(context, address), options),
  listOperations,
  getStakes: async (context, address) => ({ items: await getStakes(context, address) }),
  getValidators: async context => ({ items: await getValidators(context) }),
  validateAddress: (_context, address) => isValidSuiAddress(address),
  estimateFees,
  validateIntent,
  craftTransaction,
  combine: (_context, unsigned, signatures, options) => combine(unsigned, signatures, options),
  broadcast,
  findBroadcast: broadcast,
}
