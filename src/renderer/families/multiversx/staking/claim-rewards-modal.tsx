import type { MultiversxTransaction } from '#coins/multiversx/transaction.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { ClaimFields } from '#renderer/screens/staking/fields/claim-fields.tsx'
import { useNamed } from '#renderer/screens/staking/fields/use-named.ts'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import type { ProviderParams } from '../modals.ts'
import { listClaimable } from './positions.ts'

const modes = ['claimRewards', 'reDelegateRewards'] as const

export default function MultiversxClaimRewardsModal({ account, contract }: ProviderParams) {
  const { nameOf } = useValidators(account.currency.id)
  return (
    <StakingDialog<MultiversxTransaction>
      name="MODAL_MULTIVERSX_CLAIM_REWARDS"
      account={account}
      analytics={{
        action: 'claim rewards',
        currency: 'MultiversX',
        closed: 'CloseModalClaimRewards',
        result: 'Claim Rewards Elrond Flow',
      }}
      texts="elrond.claimRewards.flow"
      start={{ mode: 'claimRewards', recipient: contract }}
      getValidatorName={({ recipient }) => nameOf(recipient)}
      steps={[{ id: 'claimRewards', component: ClaimStep }]}
    />
  )
}

function ClaimStep({ account, transaction, patch }: StakingStepProps<MultiversxTransaction>) {
  return (
    <ClaimFields
      account={account}
      positions={useNamed(account, listClaimable(account))}
      chosen={transaction.recipient}
      onChoose={({ id }) => patch({ recipient: id })}
      modes={modes}
      mode={transaction.mode}
      onChangeMode={mode => patch({ mode })}
    />
  )
}
