import { getPositionStakeAccount, getPositionState } from '#coins/solana/staking/positions.ts'
import { solanaTransactionIntents } from '#coins/solana/transaction/transaction-intents.ts'
import type { StakeParams } from '../modals.ts'
import { StakeDialog } from './stake-dialog.tsx'

/** A stake that is still leaving its validator can only return to the same one. */
export default function SolanaReactivateDelegationModal(params: StakeParams) {
  const { stake } = params.stakeWithMeta
  if (!stake.validatorAddress || getPositionState(stake) !== 'deactivating') {
    throw new Error('solana: can reactivate only delegated stake in <deactivating> state')
  }
  return (
    <StakeDialog
      {...params}
      name="MODAL_SOLANA_DELEGATION_REACTIVATE"
      action="reactivate"
      start={solanaTransactionIntents.delegateIntent(
        getPositionStakeAccount(stake),
        stake.validatorAddress,
      )}
    />
  )
}
