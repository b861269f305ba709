import { getPositionStakeAccount } from '#coins/solana/staking/positions.ts'
import { getTransactionStakeAccount, type SolanaTransaction } from '#coins/solana/transaction.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { Amount } from '#renderer/screens/classic-send/summary/send-summary-step.tsx'
import { SummaryRow } from '#renderer/screens/classic-send/summary/summary-row.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type {
  StakingStep,
  StakingStepProps,
} from '#renderer/screens/staking/dialog/staking-flow.ts'
import type { ModalName } from '#renderer/shell/store/modals.slice.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import type { StakeParams } from '../modals.ts'
import { nameValidator, useSolanaStakesWithMeta } from './use-solana-validators.tsx'

type Props = StakeParams & {
  name: ModalName
  action: 'activate' | 'reactivate' | 'deactivate' | 'withdraw'
  start: Partial<SolanaTransaction>
  /** Else a summary, for there is nothing to choose. */
  step?: StakingStep<SolanaTransaction>
}

/** For what can be done with one stake, which has an account of its own. */
export function StakeDialog({ account, stakeWithMeta, name, action, start, step }: Props) {
  return (
    <StakingDialog<SolanaTransaction>
      name={name}
      account={account}
      analytics={{
        action,
        currency: 'sol',
        closed: 'CloseModalDelegation',
        result: `${action[0]?.toUpperCase()}${action.slice(1)} Solana Flow`,
      }}
      texts={`solana.delegation.${action}.flow`}
      start={start}
      getValidatorName={() => nameValidator(stakeWithMeta)}
      steps={[step ?? { id: 'summary', component: SummaryStep }]}
    />
  )
}

export function SummaryStep({ account, transaction, text }: StakingStepProps<SolanaTransaction>) {
  const unit = useAccountUnit(account)
  const address = getTransactionStakeAccount(transaction)
  const found = useSolanaStakesWithMeta(account).find(({ stake }) => stake.positionId === address)
  if (!found) return null
  const { stake } = found
  const amount: BigNumber | undefined =
    transaction.mode === 'unstake' ? stake.withdrawableAmount : stake.amount
  return (
    <>
      <p className="mb-8 body-2 text-muted">{text('steps.summary.description')}</p>
      {amount && (
        <SummaryRow label={text('steps.amount.fields.amount')}>
          <Amount amount={amount} unit={unit} currency={account.currency} />
        </SummaryRow>
      )}
      {stake.validatorAddress && (
        <SummaryRow label={text('steps.amount.fields.validator')}>
          {nameValidator(found)}
        </SummaryRow>
      )}
      <SummaryRow label={text('steps.summary.stakeAccount')}>
        <span className="max-w-256">{getPositionStakeAccount(stake)}</span>
      </SummaryRow>
    </>
  )
}
