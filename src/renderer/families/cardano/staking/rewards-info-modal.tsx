import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { EarnRewardsInfo } from '#renderer/screens/staking/earn-rewards-info.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

const texts = 'cardano.delegation.flow.steps.starter'

type Props = { account: Account; source?: string | undefined }

export default function CardanoRewardsInfoModal({ account, source }: Props) {
  const { t } = useTranslation()
  const open = useOpen()
  return (
    <EarnRewardsInfo
      name="MODAL_CARDANO_REWARDS_INFO"
      currency="cardano"
      description={t(`${texts}.description`)}
      bullets={[0, 1, 2].map(place => t(`${texts}.bullet.${place}`))}
      link={{ url: getPageUrl('cardanoStakingRewards') }}
      onNext={open('MODAL_CARDANO_DELEGATE', { account, source })}
    />
  )
}
