import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { getSolanaBalances } from './history/balances.ts'
import { listOperations } from './history/list-operations.ts'
import type { SolanaIntent } from './intent.ts'
import { getClock, getEpoch, hasTransaction } from './node/ask-node.ts'
import { readSolanaConfig } from './node/clusters.ts'
import { isValidSolanaAddress } from './node/programs.ts'
import { findMint } from './node/token-lookups.ts'
import { readCoins } from './staking/stake-accounts.ts'
import { toSolanaStakeRecord } from './staking/stake-records.ts'
import { toGenericValidators } from './staking/validators.ts'
import { broadcast, getHash } from './transaction/broadcast.ts'
import { combine } from './transaction/combine.ts'
import { craftRawTransaction, craftTransaction } from './transaction/craft-transaction.ts'
import { estimateFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const solanaCoinApi: CoinApi<SolanaIntent> = {
  ...createBaseCoinApi(),
  async lastBlock(context) {
    const { slot, unixTimestamp } = await getClock(context)
    return { height: slot, hash: '', time: new Date(unixTimestamp * 1000) }
  },
  getBalance: withoutOptions(getSolanaBalances),
  listOperations,
  async getStakes(context, address) {
    const [{ bound }, epoch] = await Promise.all([readCoins(context, address), getEpoch(context)])
    return { items: bound.map(account => toSolanaStakeRecord(account, address, epoch)) }
  },
  getValidators: async context =>
    toGenericValidators((await readSolanaConfig(context)).validatorsUrl),
  getTokenDecimals: async (context, { assetReference = '' }) =>
    (await findMint(context, assetReference))?.decimals,
  validateAddress: (_context, address) => isValidSolanaAddress(address),
  estimateFees,
  validateIntent,
  craftTransaction,
  craftRawTransaction,
  combine: (_context, unsigned, signatures) => combine(unsigned, signatures),
  broadcast,
  hashOf: (_context, signed) => getHash(signed),
  hasTransaction,
}
