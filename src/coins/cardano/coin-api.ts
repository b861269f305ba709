import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { ChainOperation, CoinApi, CoinApiContext } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import {
  getPaymentKeyOfAddress,
  getStakeKeyOfAddress,
  isAddressOfNetwork,
} from './address/address-text.ts'
import { combineCardanoSignature, hashSignedTransaction } from './bytes/signed-transaction.ts'
import { getCardanoBalance, getCardanoStake } from './coin-api/balances.ts'
import { craftTransaction, estimateFees, getLastBlock } from './coin-api/craft-transaction.ts'
import { validateCardanoIntent } from './coin-api/validate-intent.ts'
import type { CardanoConfig } from './config.ts'
import { listMovements } from './history/movements.ts'
import { findStakeEvents } from './history/stake-events.ts'
import { getNetworkParameters } from './network-parameters.ts'
import {
  getDelegationInfo,
  getNetworkInfo,
  getTransactions,
  submitTransaction,
} from './node/indexer.ts'
import { getCardanoValidators } from './staking/pools.ts'

/** The chain for callers that know one address only; accounts have a bridge of their own. */
export const createCardanoCoinApi = (): CoinApi => ({
  ...createBaseCoinApi(),
  lastBlock: getLastBlock,
  getBalance: withoutOptions(getCardanoBalance),
  getValidators: async context => ({ items: await getCardanoValidators(await context.config()) }),
  async getStakes(context, address) {
    const key = getStakeKeyOfAddress(address)
    const delegation = key && (await getDelegationInfo(await context.config(), key))
    const stake = delegation && getCardanoStake(address, key, delegation)
    return { items: stake ? [stake] : [] }
  },
  listOperations: async (context, address) => ({ items: await listOperations(context, address) }),
  validateAddress: ({ currencyId }, address) =>
    isAddressOfNetwork(address, getNetworkParameters(currencyId).networkId),
  estimateFees,
  validateIntent: validateCardanoIntent,
  craftTransaction,
  combine: (_context, transaction, signatures, { pubkey } = {}) =>
    combineCardanoSignature(transaction, signatures, pubkey),
  async broadcast(context, transaction) {
    await submitTransaction({ transaction, config: await context.config() })
    return hashSignedTransaction(transaction)
  },
  hashOf: (_context, transaction) => hashSignedTransaction(transaction),
})

async function listOperations(context: CoinApiContext, address: string): Promise<ChainOperation[]> {
  const paymentKey = getPaymentKeyOfAddress(address)
  if (!paymentKey) return []
  const config: CardanoConfig = await context.config()
  const { networkId } = getNetworkParameters(context.currencyId)
  const [{ transactions }, { protocolParams }] = await Promise.all([
    getTransactions(config, [paymentKey]),
    getNetworkInfo(config),
  ])
  const owner = { freshAddress: address, isOwn: (key: string) => key === paymentKey }
  const stakeKey = getStakeKeyOfAddress(address) ?? ''
  return readRecords('cardano', transactions, transaction =>
    listMovements(
      transaction,
      owner,
      findStakeEvents(transaction, stakeKey, networkId, protocolParams.stakeKeyDeposit),
    ),
  )
}
