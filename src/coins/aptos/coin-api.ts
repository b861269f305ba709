import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { isValidAptosAddress } from './address.ts'
import { getAptosBalances } from './history/balances.ts'
import { listOperations } from './history/list-operations.ts'
import { getNewestBlock, getSequence, toDate } from './node/ask-node.ts'
import { getTokenDecimals } from './node/token-decimals.ts'
import { readCoins } from './staking/positions.ts'
import { getValidators } from './staking/validators.ts'
import { broadcast, hashTransaction, hasTransaction } from './transaction/broadcast.ts'
import { combine, craftTransaction } from './transaction/craft-transaction.ts'
import { estimateAptosFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const aptosCoinApi: CoinApi = {
  ...createBaseCoinApi(),
  async lastBlock(context) {
    const block = await getNewestBlock(context)
    return {
      height: Number(block.block_height),
      hash: block.block_hash,
      time: toDate(block.block_timestamp),
    }
  },
  getBalance: withoutOptions(getAptosBalances),
  getAccountInfo: async (context, address) => ({
    type: 'aptos',
    positions: (await readCoins(context, address)).bound,
  }),
  listOperations,
  getValidators: async context => ({ items: await getValidators(context) }),
  getNextSequence: getSequence,
  getTokenDecimals,
  validateAddress: (_context, address) => isValidAptosAddress(address),
  estimateFees: estimateAptosFees,
  validateIntent,
  craftTransaction,
  combine: (_context, unsigned, signatures, options) => combine(unsigned, signatures, options),
  broadcast,
  hashOf: (_context, signed) => hashTransaction(signed),
  hasTransaction,
}
