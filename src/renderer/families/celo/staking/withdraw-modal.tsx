import type { CeloAccount } from '#coins/celo/account.ts'
import { getWithdrawableFunds } from '#coins/celo/staking/staking.ts'
import type { CeloTransaction } from '#coins/celo/transaction.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { CheckmarkCircleFill, ClockFill } from '#design/norva/icons/icon-set.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { PositionSelect } from '#renderer/screens/staking/fields/position-select.tsx'
import type { CeloParams } from '../modals.ts'
import { describeFlow } from './describe-flow.ts'

/** What was unlocked comes back one by one. */
export default function CeloWithdrawModal({ account, source }: CeloParams) {
  const [first] = getWithdrawableFunds(account)
  return (
    <StakingDialog<CeloTransaction>
      name="MODAL_CELO_WITHDRAW"
      account={account}
      source={source}
      analytics={describeFlow('Withdraw')}
      texts="celo.withdraw"
      start={{ mode: 'withdraw', ...(first && { index: first.index }) }}
      steps={[{ id: 'amount', component: WithdrawStep }]}
    />
  )
}

function WithdrawStep({ account, transaction, text, patch }: StakingStepProps<CeloTransaction>) {
  const locale = useDisplayLocale()
  const { celoResources }: CeloAccount = account
  const ready = getWithdrawableFunds(account)
  return (
    <>
      <p className="mb-16 body-2 text-muted">{text('steps.amount.description')}</p>
      <PositionSelect
        account={account}
        label={text('steps.amount.fields.amount')}
        positions={(celoResources?.pendingWithdrawals ?? []).map(withdrawal => {
          const isReady = ready.includes(withdrawal)
          const date = new Date(withdrawal.time.toNumber() * 1000)
          return {
            id: String(withdrawal.index),
            name: text(`steps.amount.${isReady ? 'ready' : 'waiting'}`, {
              date: date.toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' }),
            }),
            icon: isReady ? (
              <CheckmarkCircleFill size={20} className="text-success" />
            ) : (
              <ClockFill size={20} className="text-muted" />
            ),
            amount: withdrawal.value,
            disabled: !isReady,
          }
        })}
        chosen={String(transaction.index)}
        onChoose={({ id }) => patch({ index: Number(id) })}
      />
    </>
  )
}
