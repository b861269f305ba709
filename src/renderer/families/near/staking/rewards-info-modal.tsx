import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { EarnRewardsInfo } from '#renderer/screens/staking/earn-rewards-info.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

const texts = 'near.stake.flow.steps.starter'

export default function NearStakeStarterModal({ account }: { account: Account }) {
  const { t } = useTranslation()
  const open = useOpen()
  return (
    <EarnRewardsInfo
      name="MODAL_NEAR_REWARDS_INFO"
      currency="near"
      description={t(`${texts}.description`)}
      bullets={[0, 1, 2].map(place => t(`${texts}.bullet.${place}`))}
      warnings={[t(`${texts}.warning.description`)]}
      link={{ url: getPageUrl('nearStakingRewards'), label: t('near.stake.emptyState.info') }}
      onNext={open('MODAL_NEAR_STAKE', { account })}
    />
  )
}
