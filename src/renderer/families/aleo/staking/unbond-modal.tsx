import type { AleoTransaction } from '#coins/aleo/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import {
  getValidatorName,
  listDelegations,
  toPosition,
} from '#renderer/screens/staking/fields/delegations.ts'
import { PositionAmountFields } from '#renderer/screens/staking/fields/position-amount-fields.tsx'

export default function AleoUnbondModal({ account }: { account: Account }) {
  const [stake] = listDelegations(account)
  return (
    <StakingDialog<AleoTransaction>
      name="MODAL_ALEO_UNBOND"
      account={account}
      analytics={{
        action: 'unstaking',
        currency: 'aleo',
        closed: 'CloseModalUnbond',
        start: 'Unbond Flow',
        result: 'Unbond Flow',
      }}
      texts="aleo.unbond.flow"
      start={{
        mode: 'unbond_public',
        ...(stake && { amount: stake.amount, useAllAmount: true }),
      }}
      getValidatorName={() => stake && getValidatorName(stake)}
      steps={[{ id: 'amount', component: AmountStep, fields: ['amount'] }]}
    />
  )
}

function AmountStep(props: StakingStepProps<AleoTransaction>) {
  const { account, status, text } = props
  const positions = listDelegations(account).map(stake => toPosition(stake))
  return (
    <div className="flex flex-col gap-16">
      <PositionAmountFields
        {...props}
        status={{ ...status, warnings: {} }}
        positions={positions}
        chosen={positions[0]?.id}
        testId="aleo-unbond"
        toFields={({ amount: all }, amount) => ({ amount, useAllAmount: amount.eq(all) })}
      />
      <p className="body-3 text-muted">{text('steps.amount.note')}</p>
      {Object.entries(status.warnings).map(([name, warning]) => (
        <ErrorBanner key={name} warning error={warning} mb={0} />
      ))}
    </div>
  )
}
