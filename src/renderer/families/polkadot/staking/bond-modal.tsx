import { isFirstBond } from '#coins/polkadot/account.ts'
import type { PolkadotTransaction } from '#coins/polkadot/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeAmountField } from '#renderer/screens/staking/fields/stake-amount-field.tsx'
import type { PolkadotParams } from '../modals.ts'
import { describeFlow } from './describe-flow.ts'
import { RewardDestination } from './reward-destination.tsx'

export default function PolkadotBondModal({ account, source }: PolkadotParams) {
  return (
    <StakingDialog<PolkadotTransaction>
      name="MODAL_POLKADOT_BOND"
      account={account}
      source={source}
      analytics={describeFlow('Bond', true)}
      texts="polkadot.bond"
      start={{ mode: 'bond', rewardDestination: 'Stash' }}
      steps={[{ id: 'amount', component: AmountStep, fields: ['amount'] }]}
      opensAccount
    />
  )
}

function AmountStep(props: StakingStepProps<PolkadotTransaction>) {
  const { t } = useTranslation()
  const { account, transaction, patch } = props
  return (
    <Box gap={24}>
      <StakeAmountField {...props} autoFocus label={t('polkadot.bond.steps.amount.amountLabel')} />
      {isFirstBond(account) && (
        <RewardDestination
          chosen={transaction.rewardDestination ?? 'Stash'}
          onChoose={rewardDestination => patch({ rewardDestination })}
        />
      )}
    </Box>
  )
}
