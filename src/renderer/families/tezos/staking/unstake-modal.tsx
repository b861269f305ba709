import { getTezosStakingInfo } from '#coins/tezos/account.ts'
import type { TezosTransaction } from '#coins/tezos/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { PositionAmountFields } from '#renderer/screens/staking/fields/position-amount-fields.tsx'
import { useBakers } from './use-bakers.ts'

type Props = { account: Account; source?: string }

export default function TezosUnstakeModal({ account, source }: Props) {
  return (
    <StakingDialog<TezosTransaction>
      name="MODAL_TEZOS_UNSTAKE"
      account={account}
      source={source}
      analytics={{
        action: 'unstake',
        currency: 'xtz',
        closed: 'CloseModalTezosUnstake',
        start: 'Unstake Flow',
        result: 'Unstake Flow',
      }}
      texts="tezos.unstake.flow"
      start={{
        mode: 'unstake',
        amount: getTezosStakingInfo(account).stakedBalance,
        useAllAmount: true,
      }}
      steps={[{ id: 'amount', component: AmountStep, fields: ['amount'] }]}
    />
  )
}

function AmountStep(props: StakingStepProps<TezosTransaction>) {
  const { nameOf, iconOf } = useBakers()
  const { delegateAddress: id = '', stakedBalance } = getTezosStakingInfo(props.account)
  return (
    <>
      <PositionAmountFields
        {...props}
        positions={[{ id, name: nameOf(id), icon: iconOf(id), amount: stakedBalance }]}
        chosen={id}
        toFields={({ amount: all }, amount) => ({ amount, useAllAmount: amount.eq(all) })}
        testId="tezos-unstake"
      />
      <p className="mt-16 body-3 text-muted">{props.text('steps.amount.disclaimer')}</p>
    </>
  )
}
