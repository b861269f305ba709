import {
  createBaseCoinApi,
  getBalanceWithoutOptions,
} from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { getSolanaBalances } from './account/balances.ts'
import { listOperations } from './account/history.ts'
import { toSolanaStakeRecord } from './account/stake-records.ts'
import { craftRawTransaction, craftTransaction } from './craft/craft-transaction.ts'
import type { SolanaIntent } from './craft/intent.ts'
import { combine } from './craft/signed-form.ts'
import { estimateFees } from './fees/estimate-fees.ts'
import { broadcast, findBroadcast } from './network/broadcast.ts'
import { readSolanaConfig } from './network/clusters.ts'
import { getEpoch, getLatestBlockhash } from './network/node.ts'
import { isValidSolanaAddress } from './network/programs.ts'
import { listStakeAccounts } from './network/stake-accounts.ts'
import { validateIntent } from './validation/validate-intent.ts'
import { toGenericValidators } from './validators/validators.ts'

export const solanaCoinApi: CoinApi<SolanaIntent> = {
  ...createBaseCoinApi(),
  async lastBlock(context) {
    const { slot, blockhash } = await getLatestBlockhash(context)
    return { height: slot, hash: blockhash, time: new Date() }
  },
  getBalance: (context, address, options) =>
    getBalanceWithoutOptions(() => getSolanaBalances(context, address), options),
  listOperations,
  async getStakes(context, address) {
    const [accounts, epoch] = await Promise.all([
      listStakeAccounts(context, address),
      getEpoch(context),
    ])
    return { items: accounts.map(account => toSolanaStakeRecord(account, address, epoch)) }
  },
  getValidators: async context =>
    toGenericValidators((await readSolanaConfig(context)).validatorsUrl),
  validateAddress: (_context, address) => isValidSolanaAddress(address),
  estimateFees,
  validateIntent,
  craftTransaction,
  craftRawTransaction,
  combine: (_context, unsigned, signatures) => combine(unsigned, signatures),
  broadcast,
  findBroadcast,
}
