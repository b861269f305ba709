import { getSolanaDefaultValidator } from '#coins/solana/node/clusters.ts'
import { solanaTransactionIntents } from '#coins/solana/transaction/transaction-intents.ts'
import type { SolanaTransaction } from '#coins/solana/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeAmountField } from '#renderer/screens/staking/fields/stake-amount-field.tsx'
import { SolanaValidatorField } from './solana-validator-field.tsx'
import { StakeRentNote } from './stake-rent.tsx'
import { useValidatorChoices } from './use-solana-validators.tsx'

type Props = { account: Account; source?: string | undefined }

export default function SolanaDelegateModal({ account, source }: Props) {
  const { validators } = useValidatorChoices(account)
  return (
    <StakingDialog<SolanaTransaction>
      name="MODAL_SOLANA_DELEGATE"
      account={account}
      source={source}
      analytics={{
        action: 'delegation',
        currency: 'sol',
        closed: 'CloseModalDelegation',
        isStake: true,
        start: 'Delegation Flow',
        result: 'Delegation Solana Flow',
      }}
      texts="solana.delegation.flow"
      start={solanaTransactionIntents.stakeIntent(
        getSolanaDefaultValidator(account.currency.id) ?? '',
      )}
      getValidatorName={({ recipient }) =>
        validators.find(({ address }) => address === recipient)?.name
      }
      steps={[
        {
          id: 'validator',
          component: DelegateStep,
          fields: ['recipient', 'voteAccAddr', 'amount'],
        },
      ]}
    />
  )
}

function DelegateStep(props: StakingStepProps<SolanaTransaction>) {
  return (
    <Box gap={24}>
      <SolanaValidatorField {...props} />
      <Box gap={8}>
        <StakeAmountField {...props} />
        <StakeRentNote {...props} />
      </Box>
    </Box>
  )
}
