import type { CardanoTransaction } from '#coins/cardano/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { ValidatorField } from '#renderer/screens/staking/fields/validator-field.tsx'
import { StakeNotes } from './stake-notes.tsx'
import { usePools } from './use-pools.ts'

type Props = { account: Account; source?: string | undefined }

export default function CardanoDelegateModal({ account, source }: Props) {
  return (
    <StakingDialog<CardanoTransaction>
      name="MODAL_CARDANO_DELEGATE"
      account={account}
      source={source}
      analytics={{
        action: 'delegation',
        currency: 'cardano',
        closed: 'CloseModalDelegation',
        isStake: true,
        start: 'Delegation Flow',
        result: 'Delegate Cardano Flow',
      }}
      texts="cardano.delegation.flow"
      start={{ mode: 'delegate' }}
      steps={[
        {
          id: 'validator',
          component: PoolStep,
          fields: ['poolId'],
          missingError: 'CardanoInvalidPoolId',
        },
      ]}
    />
  )
}

function PoolStep({ account, transaction, patch }: StakingStepProps<CardanoTransaction>) {
  const { t } = useTranslation()
  const { choose, ...offer } = usePools(account)
  return (
    <Box gap={16}>
      <ValidatorField
        {...offer}
        account={account}
        chosen={transaction.poolId}
        onChoose={validator => {
          choose(validator)
          patch({ poolId: validator.address })
        }}
        stakeLabel={t('cardano.delegation.totalStake')}
      />
      {transaction.poolId && <StakeNotes account={account} transaction={transaction} />}
    </Box>
  )
}
