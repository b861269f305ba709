import type { BakerDetails } from '#coins/tezos/staking/bakers.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Validator } from '#core/model/coin-api.ts'
import { useValidators, type ValidatorOffer } from '#renderer/screens/staking/use-validators.tsx'
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'

const getStakingFee = (baker: Validator | undefined): number | undefined =>
  (baker?.details as BakerDetails | undefined)?.stakingFee

/** All bakers to delegate to, or those who take stakes of others. */
export function useBakers({ forStaking = false } = {}): ValidatorOffer {
  const { t } = useTranslation()
  const writePercent = usePercentWriter()
  const offer = useValidators('tezos', (_choice, baker) => {
    const fee = getStakingFee(baker)
    // What he keeps of delegators' rewards, only he knows.
    if (!forStaking)
      return { note: t(`tezos.baker.${fee === undefined ? 'onlyDelegation' : 'all'}`) }
    return { note: `${t('staking.commission')} ${writePercent(100 * (fee ?? 0), 0)}` }
  })
  if (!forStaking) return offer
  const takesStakes = (address: string) => getStakingFee(offer.find(address)) !== undefined
  return { ...offer, validators: offer.validators.filter(({ address }) => takesStakes(address)) }
}
