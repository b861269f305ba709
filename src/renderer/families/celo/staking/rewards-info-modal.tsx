import type { CeloAccount } from '#coins/celo/account.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { EarnRewardsInfo } from '#renderer/screens/staking/earn-rewards-info.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import type { CeloParams } from '../modals.ts'

const texts = 'celo.delegation.earnRewards'

export default function CeloRewardsInfoModal({ account, source }: CeloParams) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { celoResources }: CeloAccount = account
  return (
    <EarnRewardsInfo
      name="MODAL_CELO_REWARDS_INFO"
      currency="celo"
      description={t(`${texts}.description`)}
      bullets={[0, 1, 2].map(place => t(`${texts}.bullet.${place}`))}
      warnings={[t(`${texts}.warning`)]}
      link={{ url: getPageUrl('celoStaking') }}
      onNext={() =>
        dispatch(
          celoResources?.registrationStatus
            ? openModal('MODAL_CELO_LOCK', { account, source })
            : openModal('MODAL_CELO_SIMPLE_OPERATION', { account, source, mode: 'register' }),
        )
      }
    />
  )
}
