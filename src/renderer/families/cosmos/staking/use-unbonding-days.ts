import { getStakingLimits } from '#coins/cosmos/node/limits.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Account } from '#core/model/account.ts'
import { useLoaded } from '#renderer/screens/staking/use-loaded.ts'

/** So long what is taken back is on its way. Nothing until the network has told it. */
export const useUnbondingDays = ({ currency: { id } }: Account): number | undefined =>
  useLoaded(id, () => getStakingLimits(createCoinApiContext(id))).value?.unbondingDays
