import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { orderValidators } from '#renderer/screens/staking/fields/order-validators.ts'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'

/** The network's nodes. Transactions know them by their numbers, lists by their accounts. */
export function useNodes({ currency }: Account) {
  const { t } = useTranslation()
  const writePercent = usePercentWriter()
  const offer = useValidators(currency.id, ({ note }, { id, details }) => ({
    note: [
      t('hedera.delegation.node', { id }),
      ...(note ? [note] : []),
      details?.overstaked
        ? t('hedera.delegation.overstaked')
        : t('hedera.delegation.filled', {
            percentage: writePercent(Number(details?.activeStakePercentage), 0),
          }),
    ].join(' · '),
  }))
  const isFull = (address: string) => !!offer.find(address)?.details?.overstaked
  return {
    ...offer,
    // The largest ones are often full, and earn less.
    isOrdered: true,
    validators: orderValidators(offer.validators, offer.preferred).toSorted(
      (one, other) => Number(isFull(one.address)) - Number(isFull(other.address)),
    ),
    numberOf: (address: string) => offer.find(address)?.id ?? '',
    addressOf: (valId: string | undefined) =>
      offer.validators.find(({ address }) => valId && offer.find(address)?.id === valId)?.address,
  }
}
