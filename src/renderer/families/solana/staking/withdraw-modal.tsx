import { getPositionStakeAccount } from '#coins/solana/staking/positions.ts'
import { solanaTransactionIntents } from '#coins/solana/transaction/transaction-intents.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { StakeParams } from '../modals.ts'
import { StakeDialog } from './stake-dialog.tsx'

export default function SolanaWithdrawModal(params: StakeParams) {
  const { stake } = params.stakeWithMeta
  return (
    <StakeDialog
      {...params}
      name="MODAL_SOLANA_DELEGATION_WITHDRAW"
      action="withdraw"
      start={solanaTransactionIntents.unstakeIntent(
        getPositionStakeAccount(stake),
        stake.withdrawableAmount ?? new BigNumber(0),
      )}
    />
  )
}
