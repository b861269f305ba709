import { type AptosStakingPosition, getStakingPositions } from '#coins/aptos/account.ts'
import { getStakedAmountForMode, type TakingMode } from '#coins/aptos/staking/positions.ts'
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
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { useAptosValidators } from './use-aptos-validators.tsx'
import { ValidatorIdenticon } from './validator-identicon.tsx'

/** What the account has in delegation pools. */
export default function StakingSection({ account }: { account: AccountLike }) {
  if (account.type !== 'Account' || getStakingPositions(account).length === 0) return null
  return <Positions account={account} />
}

const actions: [
  TakingMode,
  'MODAL_APTOS_UNSTAKE' | 'MODAL_APTOS_WITHDRAW' | 'MODAL_APTOS_RESTAKE',
][] = [
  ['unstake', 'MODAL_APTOS_UNSTAKE'],
  ['withdraw', 'MODAL_APTOS_WITHDRAW'],
  ['restake', 'MODAL_APTOS_RESTAKE'],
]

function Positions({ account }: { account: Account }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const unit = useAccountUnit(account)
  const { nameOf, describeUnlock } = useAptosValidators(account)

  function toRow(position: AptosStakingPosition): PositionRow {
    const { validatorId, active, pendingInactive, inactive } = position
    const isEarning = active.gt(0) || pendingInactive.gt(0)
    const write = (name: string, value: BigNumber) => (
      <CurrencyUnitValue key={name} showCode unit={unit} value={value} />
    )
    return {
      key: validatorId,
      validator: {
        name: nameOf(validatorId),
        icon: <ValidatorIdenticon validatorAddress={validatorId} />,
        onClick: () => openValidatorPage(account, validatorId),
      },
      cells: [
        <PositionStatus
          key="status"
          status={isEarning ? 'active' : 'inactive'}
          tooltip={t(`aptos.stake.${isEarning ? 'activeTooltip' : 'inactiveTooltip'}`)}
        />,
        write('active', active),
        <div key="pending" className="flex flex-col">
          {write('amount', pendingInactive)}
          {pendingInactive.gt(0) && (
            <span className="body-3 text-muted">{describeUnlock(validatorId)}</span>
          )}
        </div>,
        write('withdrawable', inactive),
      ],
      testId: 'manage-stake',
      actions: actions
        .filter(([mode]) => getStakedAmountForMode(position, mode).gt(0))
        .map(([mode, name]) => ({
          key: name,
          label: t(`aptos.stake.${mode}`),
          onClick: () => dispatch(openModal(name, { account, validatorAddress: validatorId })),
        })),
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
        t('aptos.balances.pending'),
        t('aptos.balances.withdrawable'),
      ]}
      rows={getStakingPositions(account).map(toRow)}
    >
      <StakeMoreButton
        account={account}
        onClick={() =>
          dispatch(openModal('MODAL_APTOS_STAKE', { account, source: 'Account Page' }))
        }
        label={t('aptos.stake.more')}
      />
    </PositionsTable>
  )
}
