import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { DelegationTables } from '#renderer/screens/staking/positions/delegation-tables.tsx'
import type { PositionAction } from '#renderer/screens/staking/positions/positions-table.tsx'
import { StakeMoreButton } from '#renderer/screens/staking/positions/stake-more-button.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { canRedelegate, canUndelegate, getStakingChain, isWithdrawable } from './stakes.ts'

const texts = 'ethereum.evmStaking'
const source = 'Account Page'

/** What the account has staked, and what is on its way back. */
export default function StakingSection({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  const open = useOpen()
  if (account.type !== 'Account') return null
  const { functions } = getStakingChain(account.currency) ?? {}
  return (
    <DelegationTables
      account={account}
      listActions={delegation => {
        if (delegation.status === 'activating') return []
        const data = { account, validatorAddress: delegation.validatorAddress, source }
        const actions: (PositionAction | false)[] = [
          {
            key: 'MODAL_EVM_UNDELEGATE',
            label: t(`${texts}.undelegation.cta`),
            disabled: !canUndelegate(account, delegation),
            onClick: open('MODAL_EVM_UNDELEGATE', data),
          },
          !!functions?.redelegate && {
            key: 'MODAL_EVM_REDELEGATE',
            label: t('delegation.contextMenu.redelegate'),
            disabled: !canRedelegate(account, delegation),
            onClick: open('MODAL_EVM_REDELEGATE', data),
          },
          !!functions?.claimReward && {
            key: 'MODAL_EVM_CLAIM_REWARDS',
            label: t('cosmos.claimRewards.flow.title'),
            disabled: delegation.pendingRewards.isZero(),
            onClick: open('MODAL_EVM_CLAIM_REWARDS', data),
          },
        ]
        return actions.filter(action => action !== false)
      }}
      listUnbondingActions={unbonding => {
        const { validatorAddress, validatorId, amount, withdrawId } = unbonding
        // Other chains pay it out by themselves.
        if (withdrawId === undefined) return []
        const data = { account, validatorAddress, validatorId, amount, withdrawId, source }
        return [
          {
            key: 'WITHDRAW',
            label: t(`${texts}.withdraw.cta`),
            disabled: !isWithdrawable(unbonding),
            onClick: open('MODAL_EVM_WITHDRAW', data),
          },
        ]
      }}
    >
      <StakeMoreButton
        account={account}
        onClick={open('MODAL_EVM_DELEGATE', { account, source })}
        label={t(`${texts}.delegation.cta`)}
      />
    </DelegationTables>
  )
}
