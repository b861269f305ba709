import type { SolanaTransaction } from '#coins/solana/transaction.ts'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { ValidatorField } from '#renderer/screens/staking/fields/validator-field.tsx'
import { useValidatorChoices } from './use-solana-validators.tsx'

export function SolanaValidatorField(props: StakingStepProps<SolanaTransaction>) {
  const { account, transaction, status, patch } = props
  const { validators, preferred, isLoading, error } = useValidatorChoices(account)
  return (
    <ValidatorField
      account={account}
      validators={validators}
      isOrdered
      isLoading={isLoading}
      error={error ?? status.errors.voteAccAddr}
      preferred={preferred}
      chosen={transaction.recipient}
      onChoose={({ address }) => patch({ recipient: address })}
    />
  )
}
