import type { StakingOperation } from '#coins/evm/intent.ts'
import type { EvmTransaction } from '#coins/evm/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { ClaimFields } from '#renderer/screens/staking/fields/claim-fields.tsx'
import { listDelegations, listRewards } from '#renderer/screens/staking/fields/delegations.ts'
import { aimAt, describeFlow, getStakingChain } from './stakes.ts'

type Props = { account: Account; validatorAddress?: string; source?: string }

const modes = ['claimReward', 'compoundReward'] as const

export default function ClaimRewardsModal({ account, validatorAddress, source }: Props) {
  const rewards = listRewards(account)
  const { id } = rewards.find(({ id }) => id === validatorAddress) ?? rewards[0] ?? {}
  return (
    <StakingDialog<EvmTransaction>
      name="MODAL_EVM_CLAIM_REWARDS"
      account={account}
      source={source}
      analytics={describeFlow(account, 'claim rewards', 'CloseModalClaimRewards')}
      texts="cosmos.claimRewards.flow"
      start={aimFrom(account, 'claimReward', id)}
      steps={[{ id: 'claimRewards', component: ClaimStep }]}
    />
  )
}

function ClaimStep({ account, transaction, patch }: StakingStepProps<EvmTransaction>) {
  const { valAddress } = transaction
  const mode = modes.find(mode => mode === transaction.mode) ?? 'claimReward'
  const { functions } = getStakingChain(account.currency) ?? {}
  return (
    <ClaimFields
      account={account}
      positions={listRewards(account)}
      chosen={valAddress}
      onChoose={({ id }) => patch(aimFrom(account, mode, id))}
      modes={functions?.compoundReward ? modes : undefined}
      mode={mode}
      onChangeMode={next => patch(aimFrom(account, next, valAddress))}
    />
  )
}

function aimFrom(account: Account, mode: StakingOperation, address: string | undefined) {
  const delegation = listDelegations(account).find(
    ({ validatorAddress }) => validatorAddress === address,
  )
  return aimAt(account, mode, delegation ?? {})
}
