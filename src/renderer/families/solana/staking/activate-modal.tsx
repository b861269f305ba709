import { getPositionStakeAccount } from '#coins/solana/account/positions.ts'
import type { SolanaTransaction } from '#coins/solana/transaction/transaction.ts'
import { solanaTransactionIntents } from '#coins/solana/transaction/transaction-intents.ts'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { ValidatorField } from '#renderer/screens/staking/fields/validator-field.tsx'
import type { StakeParams } from '../modals.ts'
import { useValidatorChoices } from '../validators/use-solana-validators.tsx'
import { StakeDialog } from './stake-dialog.tsx'

/** A stake at rest can go to its last validator, or to any other. */
export default function SolanaActivateModal(params: StakeParams) {
  const { stake } = params.stakeWithMeta
  return (
    <StakeDialog
      {...params}
      name="MODAL_SOLANA_DELEGATION_ACTIVATE"
      action="activate"
      start={solanaTransactionIntents.delegateIntent(
        getPositionStakeAccount(stake),
        stake.validatorAddress,
      )}
      step={{ id: 'validator', component: ActivateStep, fields: ['recipient', 'voteAccAddr'] }}
    />
  )
}

function ActivateStep(props: StakingStepProps<SolanaTransaction>) {
  const { account, transaction, status, text, patch } = props
  const { validators, preferred, isLoading, error } = useValidatorChoices(account)
  return (
    <>
      <p className="mb-16 body-2 text-muted">{text('steps.validator.description')}</p>
      <ValidatorField
        account={account}
        validators={validators}
        isLoading={isLoading}
        error={error ?? status.errors.voteAccAddr}
        preferred={preferred}
        chosen={transaction.recipient}
        onChoose={({ address }) => patch({ recipient: address })}
      />
    </>
  )
}
