import type { HederaTransaction } from '#coins/hedera/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { ValidatorField } from '#renderer/screens/staking/fields/validator-field.tsx'
import { useNodes } from './use-nodes.ts'

type Props = { account: Account; source?: string | undefined }

export default function HederaDelegationModal({ account, source }: Props) {
  const { addressOf, nameOf } = useNodes(account)
  return (
    <StakingDialog<HederaTransaction>
      name="MODAL_HEDERA_DELEGATION"
      account={account}
      source={source}
      analytics={{
        action: 'delegation',
        currency: 'hedera',
        closed: 'CloseModalDelegate',
        isStake: true,
        start: 'Delegation Flow',
        result: 'Delegate Hedera Flow',
      }}
      texts="hedera.delegation.flow"
      start={{ mode: 'delegate' }}
      getValidatorName={({ valId }) => nameOf(addressOf(valId) ?? '')}
      steps={[
        {
          id: 'validator',
          component: NodeStep,
          fields: ['missingStakingNodeId', 'stakingNodeId'],
          missingError: 'HederaInvalidStakingNodeIdError',
        },
      ]}
    />
  )
}

function NodeStep(props: StakingStepProps<HederaTransaction>) {
  const { account, transaction, status, text, patch } = props
  const { numberOf, addressOf, ...offer } = useNodes(account)
  return (
    <Box gap={16}>
      <p className="body-2 text-muted">{text('steps.validator.description')}</p>
      <ValidatorField
        {...offer}
        account={account}
        error={offer.error ?? status.errors.stakingNodeId}
        chosen={addressOf(transaction.valId)}
        onChoose={({ address }) => patch({ valId: numberOf(address) })}
      />
    </Box>
  )
}
