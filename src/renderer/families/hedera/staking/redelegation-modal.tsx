import type { HederaTransaction } from '#coins/hedera/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { listDelegations, toPosition } from '#renderer/screens/staking/fields/delegations.ts'
import { PositionSelect } from '#renderer/screens/staking/fields/position-select.tsx'
import { ValidatorField } from '#renderer/screens/staking/fields/validator-field.tsx'
import { useNodes } from './use-nodes.ts'

type Props = { account: Account; source?: string | undefined }

export default function HederaRedelegationModal({ account, source }: Props) {
  const { addressOf, nameOf } = useNodes(account)
  return (
    <StakingDialog<HederaTransaction>
      name="MODAL_HEDERA_REDELEGATION"
      account={account}
      source={source}
      analytics={{
        action: 'redelegation',
        currency: 'hedera',
        closed: 'CloseModalRedelegation',
        isStake: true,
        result: 'Redelegation Hedera Flow',
      }}
      texts="hedera.redelegation.flow"
      start={{ mode: 'redelegate' }}
      getValidatorName={({ valId }) => nameOf(addressOf(valId) ?? '')}
      steps={[
        {
          id: 'validators',
          component: NodesStep,
          fields: ['missingStakingNodeId', 'stakingNodeId'],
          missingError: 'HederaInvalidStakingNodeIdError',
        },
      ]}
    />
  )
}

/** The stake moves at once and as a whole. */
function NodesStep(props: StakingStepProps<HederaTransaction>) {
  const { account, transaction, status, text, patch } = props
  const { numberOf, addressOf, validators, ...offer } = useNodes(account)
  const positions = listDelegations(account).map(delegation => toPosition(delegation))
  const [current] = positions
  return (
    <Box gap={24}>
      <PositionSelect
        account={account}
        label={text('steps.validators.currentValidatorLabel')}
        positions={positions}
        chosen={current?.id}
        onChoose={() => undefined}
      />
      <ValidatorField
        {...offer}
        account={account}
        validators={validators.filter(({ address }) => address !== current?.id)}
        error={offer.error ?? status.errors.stakingNodeId}
        chosen={addressOf(transaction.valId)}
        onChoose={({ address }) => patch({ valId: numberOf(address) })}
      />
    </Box>
  )
}
