import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { EarnRewardsInfo } from '#renderer/screens/staking/earn-rewards-info.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useUnbondingDays } from './use-unbonding-days.ts'

const texts = 'cosmos.delegation.flow.steps.starter'

export default function CosmosRewardsInfoModal({ account }: { account: Account }) {
  const { t } = useTranslation()
  const open = useOpen()
  const count = useUnbondingDays(account)
  return (
    <EarnRewardsInfo
      name="MODAL_COSMOS_REWARDS_INFO"
      currency="cosmos"
      description={t(`${texts}.description`, { currencyTicker: account.currency.ticker })}
      bullets={[0, 1, 2].map(place => t(`${texts}.bullet.${place}`))}
      warnings={count === undefined ? [] : [t(`${texts}.warning.description`, { count })]}
      link={{ url: getPageUrl('stakingCosmos') }}
      onNext={open('MODAL_COSMOS_DELEGATE', { account })}
    />
  )
}
