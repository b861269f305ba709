import { evmCoinApi } from '#coins/evm/coin-api.ts'
import type { EvmIntent } from '#coins/evm/intent.ts'
import { openFeeTools } from '#coins/evm/transaction/prepare-call.ts'
import { readTogether } from '#core/generic-bridge/reading/chain-balances.ts'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { explainHistory } from './history/explain-history.ts'
import { getCoreContracts } from './node/contracts.ts'
import { getHeldAmount, readLockedCelo } from './staking/locked-celo.ts'
import { getCeloStakePositions, toValidator } from './staking/stakes.ts'
import { getValidatorGroups } from './staking/validator-groups.ts'
import { combineCeloTransaction } from './transaction/combine.ts'
import { craftCeloTransaction, estimateCeloIntentFees } from './transaction/craft-transaction.ts'
import { validateCeloIntent } from './transaction/validate-intent.ts'

/** The free coins, and what the contracts hold: all that a sync tells of them is made of one answer. */
const readCoins = shareReads(async (context, address) => {
  const { node } = await openFeeTools(context)
  return readTogether(
    () => node.getCoinBalance(address),
    () => readLockedCelo(node, address),
  )
})

/** An EVM chain whose fees can be paid in tokens, and whose own contracts take stakes. */
export const celoApi: CoinApi<EvmIntent> = {
  ...evmCoinApi,

  /** The coins include those that are locked. */
  async getBalance(context, address, options) {
    const [balances, { free, bound }] = await Promise.all([
      evmCoinApi.getBalance(context, address, options),
      readCoins(context, address),
    ])
    const locked = getHeldAmount(bound)
    const asset = { type: 'native' }
    const stake = { uid: address, address, state: 'active', asset, amount: locked, actions: [] }
    return [
      ...balances.map(entry =>
        entry.asset.type === 'native' ? { ...entry, value: free + locked, locked } : entry,
      ),
      // So that whoever sends everything hears that it cannot come back without a fee.
      { value: locked, asset, stake },
    ]
  },
  async listOperations(context, address, options) {
    const tools = await openFeeTools(context)
    // The coin's own token is wanted here: many contracts and wallets move CELO by it.
    const config = async () => ({ ...tools.config, nativeContracts: [] })
    const [page, contracts] = await Promise.all([
      evmCoinApi.listOperations({ ...context, config }, address, options),
      getCoreContracts(tools.node),
    ])
    return { ...page, items: await explainHistory(tools, contracts, address, page.items) }
  },

  async getAccountInfo(context, address) {
    return { type: 'celo', ...(await readCoins(context, address)).bound }
  },
  async getStakes(context, address) {
    return { items: getCeloStakePositions(address, (await readCoins(context, address)).bound) }
  },
  getRewards: () => ({ items: [] }),
  async getValidators(context) {
    const { node } = await openFeeTools(context)
    return { items: (await getValidatorGroups(node)).map(toValidator) }
  },

  estimateFees: estimateCeloIntentFees,
  validateIntent: (context, intent, balances, { customFees } = {}) =>
    validateCeloIntent(context, intent, balances, customFees),
  craftTransaction: craftCeloTransaction,
  combine: (_context, unsigned, signatures, { pubkey } = {}) =>
    combineCeloTransaction(unsigned, signatures, pubkey),
}
