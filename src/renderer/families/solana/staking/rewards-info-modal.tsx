import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { EarnRewardsInfo } from '#renderer/screens/staking/earn-rewards-info.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

const texts = 'solana.delegation.earnRewards'

type Props = { account: Account; source?: string | undefined }

export default function SolanaEarnRewardsInfoModal({ account, source }: Props) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  return (
    <EarnRewardsInfo
      name="MODAL_SOLANA_REWARDS_INFO"
      currency="sol"
      description={t(`${texts}.description`)}
      bullets={[0, 1, 2].map(place => t(`${texts}.bullet.${place}`))}
      warnings={[t(`${texts}.warning`)]}
      link={{ url: getPageUrl('solanaStaking') }}
      onNext={() => dispatch(openModal('MODAL_SOLANA_DELEGATE', { account, source }))}
    />
  )
}
