import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { FirstLetterIcon } from '#design/wallet/validator-row/validator-icon.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'

/** All addresses begin with "0x". */
const letterIcon = (address: string) => <FirstLetterIcon label={address.slice(2)} />

/** Those that take stakes in this epoch. */
export function useSuiValidators({ currency }: Account) {
  const { t } = useTranslation()
  const offer = useValidators(currency.id, ({ address, icon = letterIcon(address) }) => ({ icon }))
  return {
    ...offer,
    iconOf: (address: string) => offer.iconOf(address) ?? letterIcon(address),
    nameOf: (address: string) => offer.nameOf(address) || t('sui.stake.formerValidator'),
  }
}
