import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { StakingDelegation } from '#core/model/staking.ts'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { openValidatorPage } from '#renderer/screens/staking/positions/open-validator-page.ts'
import { PositionStatus } from '#renderer/screens/staking/positions/position-status.tsx'
import {
  type PositionRow,
  PositionsTable,
} from '#renderer/screens/staking/positions/positions-table.tsx'
import { StakeMoreButton } from '#renderer/screens/staking/positions/stake-more-button.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { useSuiValidators } from './use-sui-validators.tsx'

export default function StakingSection({ account }: { account: AccountLike }) {
  const delegations = account.type === 'Account' && account.stakingResources?.delegations
  return delegations && delegations.length > 0 ? (
    <Stakes account={account} delegations={delegations} />
  ) : null
}

function Stakes({ account, delegations }: { account: Account; delegations: StakingDelegation[] }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const unit = useAccountUnit(account)
  const { nameOf, iconOf } = useSuiValidators(account)

  function toRow(delegation: StakingDelegation, index: number): PositionRow {
    const { positionId = '', validatorAddress, amount, pendingRewards, status } = delegation
    const isWaiting = status === 'activating'
    return {
      key: positionId,
      validator: {
        name: nameOf(validatorAddress),
        icon: iconOf(validatorAddress),
        ...(validatorAddress && { onClick: () => openValidatorPage(account, validatorAddress) }),
      },
      cells: [
        <PositionStatus
          key="status"
          status={isWaiting ? 'waiting' : 'active'}
          tooltip={t(`sui.stake.${isWaiting ? 'inactiveTooltip' : 'activeTooltip'}`)}
        />,
        <CurrencyUnitValue key="amount" showCode unit={unit} value={amount} />,
        <CurrencyUnitValue key="rewards" showCode unit={unit} value={pendingRewards} />,
      ],
      testId: `sui-staking-manage-button-${index}`,
      rowTestId: `sui-staking-manage-row-${index}`,
      actions: [
        {
          key: 'MODAL_SUI_UNSTAKE',
          label: t('sui.stake.unstake'),
          ...(isWaiting && { tooltip: t('sui.unstake.disabledTooltip') }),
          onClick: () =>
            dispatch(openModal('MODAL_SUI_UNSTAKE', { account, stakedSuiId: positionId, amount })),
        },
      ],
    }
  }

  return (
    <PositionsTable
      title={t('account.delegatedAssets')}
      tooltip={t('account.delegatedTooltip')}
      columns={['validator', 'status', 'amount', 'rewards'].map(name => t(`delegation.${name}`))}
      rows={delegations.map(toRow)}
    >
      <StakeMoreButton
        account={account}
        onClick={() => dispatch(openModal('MODAL_SUI_DELEGATE', { account }))}
        label={t('sui.stake.more')}
      />
    </PositionsTable>
  )
}
