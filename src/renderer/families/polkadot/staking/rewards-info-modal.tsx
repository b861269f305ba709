import { useTranslation } from '#core/display/use-translation.ts'
import { EarnRewardsInfo } from '#renderer/screens/staking/earn-rewards-info.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import type { PolkadotParams } from '../modals.ts'
import { useStakingRules } from './use-staking-rules.ts'

const texts = 'polkadot.bond.steps.starter'

export default function PolkadotRewardsInfoModal({ account, source }: PolkadotParams) {
  const { t } = useTranslation()
  const open = useOpen()
  const { unbondingDays: count = 28 } = useStakingRules(account.currency.id) ?? {}
  return (
    <EarnRewardsInfo
      name="MODAL_POLKADOT_REWARDS_INFO"
      currency="dot"
      description={t(`${texts}.description`, { ticker: account.currency.ticker })}
      bullets={[0, 1, 2].map(place => t(`${texts}.bullet.${place}`))}
      warnings={[t(`${texts}.warning`, { count })]}
      link={{ url: getPageUrl('stakingPolkadot'), label: t(`${texts}.help`) }}
      onNext={open('MODAL_POLKADOT_BOND', { account, source })}
    />
  )
}
