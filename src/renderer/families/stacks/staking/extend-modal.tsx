import type { StacksTransaction } from '#coins/stacks/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import type { StakeParams } from '../modals.ts'
import { CyclesField } from './cycles-field.tsx'
import { useTimeLeft } from './use-time-left.ts'

type StepProps = StakingStepProps<StacksTransaction>

/** Adds cycles to those that the stake has. */
export default function StacksExtendModal({ account, source }: StakeParams) {
  return (
    <StakingDialog<StacksTransaction>
      name="MODAL_STACKS_EXTEND"
      account={account}
      source={source}
      analytics={{
        action: 'extend',
        currency: 'stx',
        closed: 'CloseModalExtendStake',
        start: 'Extend Stake Flow',
        result: 'Extend Stake Flow',
      }}
      texts="stacks.extend.flow"
      start={{ mode: 'extend', familySpecificData: { numCycles: 1 } }}
      getValidatorName={() => account.stakingPositions?.[0]?.delegate}
      opensAccount
      steps={[{ id: 'cycles', component: CyclesStep, fields: ['data'] }]}
    />
  )
}

function CyclesStep(props: StepProps) {
  const { t } = useTranslation()
  const [position] = props.account.stakingPositions ?? []
  const timeLeft = useTimeLeft(position)
  return (
    <Box gap={24}>
      <p className="text-center body-2 text-muted">
        {t('stacks.extend.flow.steps.cycles.description', { timeLeft })}
      </p>
      <CyclesField {...props} autoFocus label={t('stacks.extend.flow.steps.cycles.label')} />
    </Box>
  )
}
