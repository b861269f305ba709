import {
  type AptosValidator,
  formatUnlockTime,
  loadValidators,
} from '#coins/aptos/staking/validators.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import type { ValidatorChoice } from '#renderer/screens/staking/fields/order-validators.ts'
import { useLoaded } from '#renderer/screens/staking/use-loaded.ts'
import { ValidatorIdenticon } from './validator-identicon.tsx'

/** The pools of the account's network, and when each gives back what people have unstaked. */
export function useAptosValidators({ currency }: Account) {
  const { t } = useTranslation()
  const { value = [], ...state } = useLoaded(currency.id, () =>
    loadValidators({ currencyId: currency.id }),
  )
  const find = (address: string) => value.find(validator => validator.address === address)
  const toChoice = (validator: AptosValidator): ValidatorChoice => {
    const { address, name, commission, activeStake, nextUnlock } = validator
    const time = formatUnlockTime(nextUnlock)
    const notes = [
      `${t('aptos.stake.commission')} ${commission.toFixed()}%`,
      ...(time ? [`${t('aptos.stake.nextUnlockIn')} ${time}`] : []),
    ]
    return {
      address,
      name,
      icon: <ValidatorIdenticon validatorAddress={address} />,
      note: notes.join(' · '),
      stake: activeStake,
    }
  }
  return {
    ...state,
    validators: value.map(toChoice),
    nameOf: (address: string) => find(address)?.name ?? address,
    /** Such as "1d 2h 5m". Nothing when it is unknown or over. */
    getTimeToUnlock: (address: string) => formatUnlockTime(find(address)?.nextUnlock ?? 0),
    /** For the account's page: the same, or that the time has come. */
    describeUnlock(address: string) {
      const { nextUnlock } = find(address) ?? {}
      if (!nextUnlock) return undefined
      const time = formatUnlockTime(nextUnlock)
      return time ? t('aptos.stake.unlockedIn', { time }) : t('aptos.balances.withdrawable')
    },
  }
}
