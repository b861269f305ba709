import {
  fallbackValidatorGroup,
  isDefaultValidatorGroupAddress,
} from '#coins/celo/staking/staking.ts'
import { useCeloValidatorGroups } from '#coins/celo/staking/validator-list.ts'
import type { Account } from '#core/model/account.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import type { PositionChoice } from '#renderer/screens/staking/fields/position-select.tsx'
import { ownValidatorPicture } from '#renderer/screens/staking/fields/validator-picture.tsx'
import { useLoaded } from '#renderer/screens/staking/use-loaded.ts'
import { prepareCurrency } from '#renderer/shell/sync/bridge-cache.ts'

/** The groups that can be voted for. The list of the last time is there at once. */
export function useValidatorGroups({ currency }: Account) {
  const groups = useCeloValidatorGroups()
  const isMissing = groups.length === 0
  // A list that did not come is no fresh one.
  const load = () => prepareCurrency(currency, { forceUpdate: isMissing })
  const { isLoading } = useLoaded(currency.id, load)
  return {
    groups,
    isLoading: isLoading && isMissing,
    error: !isLoading && isMissing ? new NetworkDown() : undefined,
    /** How a group is shown, also one that is no longer in the list. */
    describe(address: string): Pick<PositionChoice, 'name' | 'icon'> {
      const isIt = (group: { address: string }) =>
        group.address.toLowerCase() === address.toLowerCase()
      return {
        name: (groups.find(isIt) ?? fallbackValidatorGroup(address)).name,
        ...(isDefaultValidatorGroupAddress(address) && { icon: ownValidatorPicture }),
      }
    },
  }
}
