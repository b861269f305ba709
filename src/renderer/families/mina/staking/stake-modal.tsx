import { getMinaDelegate } from '#coins/mina/account.ts'
import type { MinaTransaction } from '#coins/mina/transaction.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { ValidatorField } from '#renderer/screens/staking/fields/validator-field.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import type { MinaStakeParams } from '../modals.ts'

/** To stop is to delegate to oneself, for which there is nothing to choose. */
export default function MinaStakeModal({ account, mode, source }: MinaStakeParams) {
  const { nameOf } = useValidators(account.currency.id)
  const isEnd = mode === 'undelegate'
  return (
    <StakingDialog<MinaTransaction>
      name="MODAL_MINA_STAKE"
      account={account}
      source={source}
      analytics={{
        action: 'staking',
        currency: 'mina',
        closed: 'CloseModalStake',
        isStake: !isEnd,
        start: 'Delegation Flow',
        result: 'Delegation Flow',
        failure: 'Stake MINA',
        details: 'Stake Flow Step 3 View OpD Clicked',
      }}
      texts={isEnd ? 'mina.undelegate' : 'mina.selectValidator'}
      start={isEnd ? { mode: 'unstake', recipient: account.freshAddress } : { mode: 'stake' }}
      getValidatorName={({ recipient }) => nameOf(recipient)}
      steps={isEnd ? [] : [{ id: 'validator', component: ProducerStep, fields: ['recipient'] }]}
    />
  )
}

function ProducerStep({ account, transaction, patch, text }: StakingStepProps<MinaTransaction>) {
  const current = getMinaDelegate(account)
  const offer = useValidators(account.currency.id, (_choice, { address }) => ({
    disabled: address === current,
  }))
  return (
    <Box gap={16}>
      <p className="body-2 text-muted">{text('steps.validator.description')}</p>
      <ValidatorField
        {...offer}
        account={account}
        isOrdered
        chosen={transaction.recipient}
        onChoose={({ address }) => patch({ recipient: address })}
      />
    </Box>
  )
}
