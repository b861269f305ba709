import type { TezosTransaction } from '#coins/tezos/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'

type Props = { account: Account; source?: string }

/** Takes over what has come back. There is nothing to choose. */
export default function TezosFinalizeModal({ account, source }: Props) {
  return (
    <StakingDialog<TezosTransaction>
      name="MODAL_TEZOS_FINALIZE"
      account={account}
      source={source}
      analytics={{
        action: 'withdrawal',
        currency: 'xtz',
        closed: 'CloseModalTezosFinalize',
        result: 'Withdraw Tezos Flow',
      }}
      texts="tezos.finalize.flow"
      start={{ mode: 'finalize_unstake' }}
      steps={[]}
    />
  )
}
