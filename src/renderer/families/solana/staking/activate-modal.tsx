import { getPositionStakeAccount } from '#coins/solana/staking/positions.ts'
import { solanaTransactionIntents } from '#coins/solana/transaction/transaction-intents.ts'
import type { SolanaTransaction } from '#coins/solana/transaction.ts'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import type { StakeParams } from '../modals.ts'
import { SolanaValidatorField } from './solana-validator-field.tsx'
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
  return (
    <>
      <p className="mb-16 body-2 text-muted">{props.text('steps.validator.description')}</p>
      <SolanaValidatorField {...props} />
    </>
  )
}
