import { getPositionStakeAccount } from '#coins/solana/staking/positions.ts'
import { solanaTransactionIntents } from '#coins/solana/transaction/transaction-intents.ts'
import type { StakeParams } from '../modals.ts'
import { StakeDialog } from './stake-dialog.tsx'

export default function SolanaDeactivateModal(params: StakeParams) {
  const { stake } = params.stakeWithMeta
  return (
    <StakeDialog
      {...params}
      name="MODAL_SOLANA_DELEGATION_DEACTIVATE"
      action="deactivate"
      start={solanaTransactionIntents.undelegateIntent(getPositionStakeAccount(stake))}
    />
  )
}
