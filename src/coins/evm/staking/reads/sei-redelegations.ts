import { z } from 'zod'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { StakingRedelegation } from '#core/model/staking.ts'
import type { EvmCurrencyConfig, Logger } from '../../config.ts'
import { USEI_SCALE } from '../contracts/staking-config.ts'
import { askCosmosApi, findCosmosAddress, integerPart } from './cosmos-api.ts'

const redelegationsSchema = z.object({
  redelegation_responses: z.array(
    z.object({
      redelegation: z.object({
        validator_src_address: z.string(),
        validator_dst_address: z.string(),
      }),
      entries: z.array(
        z.object({
          redelegation_entry: z.object({
            completion_time: z.string().transform(text => new Date(text)),
          }),
          balance: integerPart,
        }),
      ),
    }),
  ),
})

/** What has moved between validators, and has to stay for a while. Nobody is paid by it: it may be missing. */
export async function fetchSeiRedelegations(
  config: EvmCurrencyConfig,
  delegator: string,
  logger: Logger,
): Promise<StakingRedelegation[]> {
  if (!config.cosmosApiUri) return []
  try {
    const cosmosAddress = await findCosmosAddress(config, delegator, logger)
    if (!cosmosAddress) return []
    const path = `/cosmos/staking/v1beta1/delegators/${cosmosAddress}/redelegations`
    const { redelegation_responses: moves } = await askCosmosApi(config, redelegationsSchema, path)
    return moves.flatMap(({ redelegation, entries }) =>
      entries.map(({ redelegation_entry: { completion_time }, balance }) => ({
        validatorSrcAddress: redelegation.validator_src_address,
        validatorDstAddress: redelegation.validator_dst_address,
        amount: new BigNumber(String(balance * USEI_SCALE)),
        completionDate: completion_time,
      })),
    )
  } catch (error) {
    logger('coin-evm/staking', 'redelegations cannot be read', { error })
    return []
  }
}
