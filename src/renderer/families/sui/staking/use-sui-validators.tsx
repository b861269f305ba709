import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'

/** Those that take stakes in this epoch. */
export function useSuiValidators({ currency }: Account) {
  const { t } = useTranslation()
  const offer = useValidators(currency.id)
  return {
    ...offer,
    nameOf: (address: string) => offer.nameOf(address) || t('sui.stake.formerValidator'),
  }
}
