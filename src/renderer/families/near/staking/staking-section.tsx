import {
  canUnstakeNear,
  canWithdrawNear,
  getNearAccountPositions,
  getNearMaxAmount,
  type NearStakingPosition,
} from '#coins/near/account.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { openValidatorPage } from '#renderer/screens/staking/positions/open-validator-page.ts'
import { PositionStatus } from '#renderer/screens/staking/positions/position-status.tsx'
import {
  type PositionRow,
  PositionsTable,
} from '#renderer/screens/staking/positions/positions-table.tsx'
import { StakeMoreButton } from '#renderer/screens/staking/positions/stake-more-button.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'

/** What the account has in staking pools. */
export default function StakingSection({ account }: { account: AccountLike }) {
  if (account.type !== 'Account' || getNearAccountPositions(account).length === 0) return null
  return <Positions account={account} />
}

function Positions({ account }: { account: Account }) {
  const { t } = useTranslation()
  const open = useOpen()
  const unit = useAccountUnit(account)
  const { nameOf, iconOf, isIdle } = useValidators(account.currency.id)

  function toRow(position: NearStakingPosition): PositionRow {
    const { validatorId, staked, pending, available } = position
    const status = staked.gt(0) ? 'active' : 'inactive'
    const write = (name: string, value: BigNumber) => (
      <CurrencyUnitValue key={name} showCode unit={unit} value={value} />
    )
    const toAction = (mode: 'unstake' | 'withdraw', isThere: boolean) => {
      const isPossible = isThere && getNearMaxAmount(account, position, mode).gt(0)
      const obstacle = isThere
        ? 'errors.PreviousTransactionPending.title'
        : `near.${mode}.disabledTooltip`
      const key = mode === 'unstake' ? 'MODAL_NEAR_UNSTAKE' : 'MODAL_NEAR_WITHDRAW'
      return {
        key,
        label: t(`near.stake.${mode}`),
        disabled: !isPossible,
        ...(!isPossible && { tooltip: t(obstacle) }),
        onClick: open(key, { account, validatorAddress: validatorId }),
      }
    }
    return {
      key: validatorId,
      validator: {
        name: nameOf(validatorId),
        icon: iconOf(validatorId),
        onClick: () => openValidatorPage(account, validatorId),
      },
      cells: [
        <PositionStatus
          key="status"
          status={status}
          tooltip={t(`near.stake.${status}Tooltip`)}
          isIdle={isIdle(validatorId)}
        />,
        write('staked', staked),
        write('pending', pending),
        write('available', available),
      ],
      testId: 'manage-stake',
      actions: [
        toAction('unstake', canUnstakeNear(position)),
        toAction('withdraw', canWithdrawNear(position)),
      ],
    }
  }

  return (
    <PositionsTable
      title={t('account.delegatedAssets')}
      tooltip={t('account.delegatedTooltip')}
      columns={[
        t('delegation.validator'),
        t('delegation.status'),
        t('delegation.delegated'),
        t('near.balances.pending'),
        t('near.balances.withdrawable'),
      ]}
      rows={getNearAccountPositions(account).map(toRow)}
    >
      <StakeMoreButton
        account={account}
        label={t('near.stake.more')}
        onClick={open('MODAL_NEAR_STAKE', { account, source: 'Account Page' })}
      />
    </PositionsTable>
  )
}
