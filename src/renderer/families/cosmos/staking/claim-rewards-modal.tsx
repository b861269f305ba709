import type { CosmosMode, CosmosTransaction } from '#coins/cosmos/transaction.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import type { Account } from '#core/model/account.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { ClaimFields } from '#renderer/screens/staking/fields/claim-fields.tsx'
import { findDelegation } from '#renderer/screens/staking/fields/delegations.ts'
import { getOtherRewards, listClaimable, readUsdc, usdcUnit } from './rewards.ts'

type Props = { account: Account; validatorAddress?: string; source?: string }

const modes = ['claimReward', 'compoundReward'] as const

/** The chain alone knows how much there is by then, so both modes take all. */
const claim = (mode: CosmosMode, valAddress: string | undefined): Partial<CosmosTransaction> => ({
  mode,
  ...(valAddress && { valAddress }),
  useAllAmount: mode === 'compoundReward',
})

export default function CosmosClaimRewardsModal({ account, validatorAddress, source }: Props) {
  const rewards = listClaimable(account)
  const { id } = rewards.find(({ id }) => id === validatorAddress) ?? rewards[0] ?? {}
  return (
    <StakingDialog<CosmosTransaction>
      name="MODAL_COSMOS_CLAIM_REWARDS"
      account={account}
      source={source}
      analytics={{
        action: 'claim rewards',
        currency: account.currency.id,
        closed: 'CloseModalClaimRewards',
        result: 'Claim Rewards Cosmos Flow',
      }}
      texts="cosmos.claimRewards.flow"
      start={{ ...claim('claimReward', id), recipient: account.freshAddress }}
      steps={[{ id: 'claimRewards', component: ClaimStep }]}
    />
  )
}

function ClaimStep({ account, transaction, patch, t }: StakingStepProps<CosmosTransaction>) {
  const { valAddress } = transaction
  const locale = useDisplayLocale()
  const mode = modes.find(mode => mode === transaction.mode) ?? 'claimReward'
  const positions = listClaimable(account)
  const others = getOtherRewards(findDelegation(account, valAddress))
  const dollars = readUsdc(others)
  const texts = 'cosmos.claimRewards.flow.steps.claimRewards'
  return (
    <>
      <ClaimFields
        account={account}
        positions={positions}
        chosen={valAddress}
        onChoose={({ id }) => patch(claim(mode, id))}
        modes={positions.some(({ amount, unit }) => !unit && amount.gt(0)) ? modes : undefined}
        mode={mode}
        onChangeMode={next => patch(claim(next, valAddress))}
      />
      {others && (
        <p className="mt-16 body-2 text-base">
          {dollars.gt(0)
            ? t(`${texts}.dollars`, {
                amount: formatCurrencyUnit(usdcUnit, dollars, { showCode: true, locale }),
              })
            : t(`${texts}.otherCoins`)}
        </p>
      )}
    </>
  )
}
