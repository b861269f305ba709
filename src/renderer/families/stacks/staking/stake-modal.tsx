import { isContractPrincipal } from '#coins/stacks/address.ts'
import { StacksInvalidPoolAddress } from '#coins/stacks/errors.ts'
import type { StacksTransaction } from '#coins/stacks/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeAmountField } from '#renderer/screens/staking/fields/stake-amount-field.tsx'
import type { StakeParams } from '../modals.ts'
import { CyclesField } from './cycles-field.tsx'
import { LabelledField } from './labelled-field.tsx'

type StepProps = StakingStepProps<StacksTransaction>

/** Locks coins with a pool for some cycles. */
export default function StacksStakeModal({ account, source }: StakeParams) {
  return (
    <StakingDialog<StacksTransaction>
      name="MODAL_STACKS_STAKE"
      account={account}
      source={source}
      analytics={{
        action: 'delegate',
        currency: 'stx',
        closed: 'CloseModalStake',
        isStake: true,
        start: 'Stake Flow',
        result: 'Stake Flow',
      }}
      texts="stacks.stake.flow"
      start={{ mode: 'delegate', familySpecificData: { numCycles: 1 } }}
      getValidatorName={({ valAddress }) => valAddress}
      opensAccount
      steps={[
        { id: 'validator', component: PoolStep, fields: ['valAddress', 'data'] },
        { id: 'amount', component: AmountStep, fields: ['amount'] },
      ]}
    />
  )
}

function PoolStep(props: StepProps) {
  const { transaction, patch } = props
  const { valAddress = '' } = transaction
  const { t } = useTranslation()
  const texts = 'stacks.stake.flow.steps.validator'
  const isWrong = valAddress !== '' && !isContractPrincipal(valAddress)
  return (
    <Box gap={24}>
      <p className="text-center body-2 text-muted">{t(`${texts}.description`)}</p>
      <LabelledField
        label={t(`${texts}.poolAddressLabel`)}
        placeholder="SP…native-pool-signer-manager"
        data-testid="stacks-stake-pool-address-input"
        autoFocus
        value={valAddress}
        error={isWrong ? new StacksInvalidPoolAddress() : undefined}
        onChange={text => patch({ valAddress: text.trim() })}
      />
      <CyclesField {...props} label={t(`${texts}.numCyclesLabel`)} />
    </Box>
  )
}

const AmountStep = (props: StepProps) => <StakeAmountField {...props} autoFocus />
