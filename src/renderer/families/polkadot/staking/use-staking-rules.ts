import { getStakingRules } from '#coins/polkadot/staking/stakes.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { useLoaded } from '#renderer/screens/staking/use-loaded.ts'

/** What the account's chain asks of a stake. Nothing until it has told. */
export const useStakingRules = (currencyId: string) =>
  useLoaded(currencyId, () => getStakingRules(createCoinApiContext(currencyId))).value
