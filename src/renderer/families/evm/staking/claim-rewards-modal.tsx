import type { StakingOperation } from '#coins/evm/intent.ts'
import type { EvmTransaction } from '#coins/evm/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { ClaimFields } from '#renderer/screens/staking/fields/claim-fields.tsx'
import { PositionSelect } from '#renderer/screens/staking/fields/position-select.tsx'
import {
  aimAt,
  describeFlow,
  getStakingChain,
  listDelegations,
  listRewards,
  nameValidator,
} from './stakes.ts'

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
      getValidatorName={nameValidator}
      steps={[{ id: 'claimRewards', component: ClaimStep }]}
    />
  )
}

function ClaimStep({ account, transaction, patch }: StakingStepProps<EvmTransaction>) {
  const { t } = useTranslation()
  const { valAddress } = transaction
  const mode = modes.find(mode => mode === transaction.mode) ?? 'claimReward'
  const select = {
    account,
    positions: listRewards(account),
    chosen: valAddress,
    onChoose: ({ id }: { id: string }) => patch(aimFrom(account, mode, id)),
  }
  // Not every chain stakes them again.
  return getStakingChain(account.currency)?.functions.compoundReward ? (
    <ClaimFields
      {...select}
      modes={modes}
      mode={mode}
      onChangeMode={next => patch(aimFrom(account, next, valAddress))}
    />
  ) : (
    <PositionSelect
      {...select}
      label={t('cosmos.claimRewards.flow.steps.claimRewards.selectLabel')}
    />
  )
}

function aimFrom(account: Account, mode: StakingOperation, address: string | undefined) {
  const delegation = listDelegations(account).find(
    ({ validatorAddress }) => validatorAddress === address,
  )
  return aimAt(account, mode, delegation ?? {})
}
