import type { PolkadotValidatorDetails } from '#coins/polkadot/staking/validators.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'

/** Who can be nominated on the account's chain, and whether they earn at present. */
export function usePolkadotValidators({ currency }: Account) {
  const { t } = useTranslation()
  return useValidators(currency.id, ({ note }, { details }) => {
    const { isElected, isBlocked, nominatorsCount } = details as PolkadotValidatorDetails
    const state = isElected
      ? t('polkadot.nomination.nominatorsCount', { count: nominatorsCount })
      : t('polkadot.nomination.notElected')
    return {
      note: [note, isBlocked ? t('polkadot.nomination.blocked') : state].join(' · '),
      disabled: isBlocked,
    }
  })
}
