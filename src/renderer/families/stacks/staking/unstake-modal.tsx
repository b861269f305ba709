import type { StacksTransaction } from '#coins/stacks/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import type { StakeParams } from '../modals.ts'

/** Ends the stake with the cycle that runs now. */
export default function StacksUnstakeModal({ account, source }: StakeParams) {
  return (
    <StakingDialog<StacksTransaction>
      name="MODAL_STACKS_UNSTAKE"
      account={account}
      source={source}
      analytics={{
        action: 'undelegate',
        currency: 'stx',
        closed: 'CloseModalUnstaking',
        start: 'Unstake Flow',
        result: 'Unstake Flow',
      }}
      texts="stacks.unstake.flow"
      start={{ mode: 'undelegate' }}
      getValidatorName={() => account.stakingPositions?.[0]?.delegate}
      opensAccount
      steps={[{ id: 'summary', component: SummaryStep }]}
    />
  )
}

function SummaryStep({ account }: StakingStepProps<StacksTransaction>) {
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const [position] = account.stakingPositions ?? []
  return (
    <div className="flex flex-col items-center gap-16 text-center">
      {position && (
        <p className="heading-2-semi-bold text-base">
          <CurrencyUnitValue showCode disableRounding unit={unit} value={position.amount} />
        </p>
      )}
      <p className="body-2 text-muted">{t('stacks.unstake.flow.steps.summary.description')}</p>
    </div>
  )
}
