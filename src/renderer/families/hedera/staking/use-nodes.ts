import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'

/** The network's nodes. Transactions know them by their numbers, lists by their accounts. */
export function useNodes({ currency }: Account) {
  const { t } = useTranslation()
  const offer = useValidators(currency.id, ({ note }, { id, details }) => ({
    note: [
      t('hedera.delegation.node', { id }),
      ...(note ? [note] : []),
      ...(details?.overstaked ? [t('hedera.delegation.overstaked')] : []),
    ].join(' · '),
  }))
  return {
    ...offer,
    numberOf: (address: string) => offer.find(address)?.id ?? '',
    addressOf: (valId: string | undefined) =>
      offer.validators.find(({ address }) => valId && offer.find(address)?.id === valId)?.address,
  }
}
