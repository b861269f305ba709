import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { EarnRewardsInfo } from '#renderer/screens/staking/earn-rewards-info.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

const texts = 'aptos.stake.flow.steps.starter'

export default function AptosRewardsInfoModal({ account }: { account: Account }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  return (
    <EarnRewardsInfo
      name="MODAL_APTOS_REWARDS_INFO"
      currency="aptos"
      description={t(`${texts}.description`)}
      bullets={[0, 1, 2].map(place => t(`${texts}.bullet.${place}`))}
      warnings={[t(`${texts}.warning.description`)]}
      link={{ url: getPageUrl('aptosStaking'), label: t('aptos.stake.emptyState.info') }}
      onNext={() => dispatch(openModal('MODAL_APTOS_STAKE', { account }))}
    />
  )
}
