import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { isSuiAddress } from './address.ts'
import { getAccountBalances } from './history/balances.ts'
import { getBlock } from './history/blocks.ts'
import { listOperations } from './history/list-operations.ts'
import type { SuiIntent } from './intent.ts'
import { askSuiNode } from './node/sui-node.ts'
import { getStakes } from './staking/stakes.ts'
import { getValidators } from './staking/validators.ts'
import { getDigest, hasTransaction, suiBroadcast } from './transaction/broadcast.ts'
import { combine } from './transaction/combine.ts'
import { suiCraftTransaction } from './transaction/craft-transaction.ts'
import { suiEstimateFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const suiApi: CoinApi<SuiIntent> = {
  ...createBaseCoinApi(),
  lastBlock: context => askSuiNode(context, node => node.getCheckpoint()),
  getBlockInfo: (context, height) => askSuiNode(context, node => node.getCheckpoint(height)),
  getBlock,
  getBalance: withoutOptions(getAccountBalances),
  listOperations,
  getStakes: async (context, address) => ({ items: await getStakes(context, address) }),
  getValidators: async context => ({ items: await getValidators(context) }),
  getTokenDecimals: (context, { assetReference = '' }) =>
    askSuiNode(context, async ({ client }) => {
      const { coinMetadata } = await client.core.getCoinMetadata({ coinType: assetReference })
      return coinMetadata?.decimals
    }),
  validateAddress: (_context, address) => isSuiAddress(address),
  estimateFees: suiEstimateFees,
  validateIntent,
  craftTransaction: suiCraftTransaction,
  combine: (_context, unsigned, signatures, options) => combine(unsigned, signatures, options),
  broadcast: suiBroadcast,
  hashOf: (_context, signed) => getDigest(signed),
  hasTransaction,
}
