import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { EarnRewardsInfo } from '#renderer/screens/staking/earn-rewards-info.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

const texts = 'elrond.delegation.flow.steps.starter'

type Props = { account: Account; source?: string }

export default function MultiversxRewardsInfoModal({ account, source }: Props) {
  const { t } = useTranslation()
  const open = useOpen()
  return (
    <EarnRewardsInfo
      name="MODAL_MULTIVERSX_REWARDS_INFO"
      currency="multiversx"
      description={t(`${texts}.description`)}
      bullets={[0, 1, 2].map(place => t(`${texts}.bullet.${place}`))}
      warnings={[t(`${texts}.warning.description`)]}
      link={{ url: getPageUrl('multiversxStaking'), label: t('elrond.delegation.emptyState.info') }}
      onNext={open('MODAL_MULTIVERSX_DELEGATE', { account, source })}
    />
  )
}
