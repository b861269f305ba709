import { readLcdRedelegations } from '#core/generic-bridge/reading/cosmos-lcd.ts'
import type { StakingRedelegation } from '#core/model/staking.ts'
import type { EvmCurrencyConfig, Logger } from '../../config.ts'
import { USEI_SCALE } from '../contracts/staking-config.ts'
import { findCosmosAddress } from './cosmos-address.ts'

/** What has moved between validators, and has to stay for a while. Nobody is paid by it: it may be missing. */
export async function fetchSeiRedelegations(
  config: EvmCurrencyConfig,
  delegator: string,
  logger: Logger,
): Promise<StakingRedelegation[]> {
  if (!config.cosmosApiUri) return []
  try {
    const cosmosAddress = await findCosmosAddress(config, delegator, logger)
    return cosmosAddress
      ? await readLcdRedelegations(config.cosmosApiUri, cosmosAddress, USEI_SCALE)
      : []
  } catch (error) {
    logger('coin-evm/staking', 'redelegations cannot be read', { error })
    return []
  }
}
