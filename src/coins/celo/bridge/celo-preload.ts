import { openFeeTools } from '#coins/evm/transaction/prepare-call.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { log } from '#core/log/log.ts'
import type { CurrencyBridge } from '#core/model/account-bridge.ts'
import { isDefaultValidatorGroup } from '../staking/staking.ts'
import { getValidatorGroups } from '../staking/validator-groups.ts'
import { getCurrentCeloPreloadData, hydrateCelo } from '../staking/validator-list.ts'

/** The list of validator groups, which all accounts share. */
export const celoPreload: Pick<CurrencyBridge, 'getPreloadStrategy' | 'preload' | 'hydrate'> = {
  getPreloadStrategy: () => ({ preloadMaxAge: 10 * 60 * 1000 }),
  hydrate: hydrateCelo,
  async preload({ id }) {
    log('celo/preload', 'refreshing celo validatorGroups...')
    try {
      const { node } = await openFeeTools(createCoinApiContext(id))
      const groups = await getValidatorGroups(node)
      return { validatorGroups: groups.filter(group => !isDefaultValidatorGroup(group)) }
    } catch (error) {
      log('celo/preload', 'failed to fetch validatorGroups', error)
      return getCurrentCeloPreloadData()
    }
  },
}
