import { formatUnlockTime } from '#coins/aptos/staking/validators.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import type { Validator } from '#core/model/coin-api.ts'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import { ValidatorIdenticon } from './validator-identicon.tsx'

const getNextUnlock = (pool: Validator | undefined) => Number(pool?.details?.nextUnlock ?? 0)

/** The pools of the account's network, and when each gives back what people have unstaked. */
export function useAptosValidators({ currency }: Account) {
  const { t } = useTranslation()
  const offer = useValidators(currency.id, ({ address, note }, pool) => {
    const time = formatUnlockTime(getNextUnlock(pool))
    return {
      icon: <ValidatorIdenticon validatorAddress={address} />,
      note: time ? `${note} · ${t('aptos.stake.nextUnlockIn')} ${time}` : note,
    }
  })
  return {
    ...offer,
    /** Such as "1d 2h 5m". Nothing when it is unknown or over. */
    getTimeToUnlock: (address: string) => formatUnlockTime(getNextUnlock(offer.find(address))),
    /** For the account's page: the same, or that the time has come. */
    describeUnlock(address: string) {
      const nextUnlock = getNextUnlock(offer.find(address))
      if (!nextUnlock) return undefined
      const time = formatUnlockTime(nextUnlock)
      return time ? t('aptos.stake.unlockedIn', { time }) : t('aptos.balances.withdrawable')
    },
  }
}
