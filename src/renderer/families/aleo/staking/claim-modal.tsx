import type { AleoTransaction } from '#coins/aleo/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'

/** Takes over what has come back. There is nothing to choose. */
export default function AleoClaimModal({ account }: { account: Account }) {
  return (
    <StakingDialog<AleoTransaction>
      name="MODAL_ALEO_CLAIM_UNBOND"
      account={account}
      analytics={{
        action: 'withdrawal',
        currency: 'aleo',
        closed: 'CloseModalClaimUnbond',
        result: 'Claim Unbond Flow',
      }}
      texts="aleo.claim.flow"
      start={{ mode: 'claim_unbond_public' }}
      steps={[]}
    />
  )
}
