import type { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import type { StakingStepProps } from '../dialog/staking-flow.ts'

type Props = Pick<StakingStepProps, 'account' | 'text'> & { rewards: BigNumber | undefined }

/** For chains that pay out all rewards at once. When there are none, the status says so. */
export function RewardSum({ account, text, rewards }: Props) {
  const unit = useAccountUnit(account)
  const locale = useDisplayLocale()
  if (!rewards?.gt(0)) return null
  return (
    <>
      <p className="text-center heading-3-semi-bold text-base">
        {formatCurrencyUnit(unit, rewards, { showCode: true, disableRounding: true, locale })}
      </p>
      <p className="mt-16 text-center body-2 text-muted">{text('steps.rewards.description')}</p>
    </>
  )
}
