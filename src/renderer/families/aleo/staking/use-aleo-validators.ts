import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'

/** Who takes no more stakes is no choice, but for those who have staked there already. The largest earn nothing. */
export function useAleoValidators({ currency, stakingResources }: Account) {
  const { t } = useTranslation()
  const [stake] = stakingResources?.delegations ?? []
  return useValidators(currency.id, ({ note }, { address, details, apy }) => {
    const isOpen = details?.isOpen === true || stake?.validatorAddress === address
    if (!isOpen) return { disabled: true, note: `${note} · ${t('aleo.bond.closed')}` }
    return apy ? {} : { note: `${note} · ${t('aleo.bond.earnsNothing')}` }
  })
}
